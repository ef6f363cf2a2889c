-- What the server's codes mean to a player: where the notice appears, and its text.
return {
    [1] = {kind = 4, text = "That does not work right now."},
    [72] = {kind = 4, text = "You cannot fly there."},
}
