-- What the server's codes mean to a player: where the notice appears, and its text.
return {
    [1] = {kind = 4, text = "That does not work right now."},
    [5] = {kind = 4, text = "Somebody has that name already. How about another one?"},
    [6] = {kind = 1, text = "That is not the password of this account."},
    [7] = {kind = 1, text = "There is no such account."},
    [8] = {kind = 1, text = "This account is locked."},
    [9] = {kind = 1, text = "The login has run out. Please log in again."},
    [80] = {kind = 1, text = "That name would hurt somebody. Please choose another one."},
    [81] = {kind = 1, text = "A name is made of letters and numbers."},
    [82] = {kind = 1, text = "A name has no spaces."},
    [83] = {kind = 1, text = "A name has 2 to 14 letters."},
    [91] = {kind = 1, text = "The realm is full. Please wait a moment."},
    [100] = {kind = 1, text = "You have as many characters as there is room for."},
    [72] = {kind = 4, text = "You cannot fly there."},
}
