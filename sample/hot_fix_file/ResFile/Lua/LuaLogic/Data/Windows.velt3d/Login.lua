return {
    [1] = {name = "LoginUI", layer = 1},
    [105] = {name = "Login", layer = 1},
    [106] = {name = "CharacterSelect", layer = 1},
    [107] = {name = "CreateCharacter", layer = 1},
    [108] = {name = "Prepare", layer = 1},
    [109] = {name = "ServerList", layer = 1},
    [230] = {name = "AnnouncementPanel", parent = 1},
    [231] = {name = "LoginInterim", layer = 1},
    [298] = {name = "XieyiPanel", parent = 1},
}
