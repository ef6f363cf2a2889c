return {
    [356] = {name = "DownExResPanel"},
    [358] = {name = "SilentDownloadAwardPanel"},
    [359] = {name = "SilentDownloadPanel", layer = 1},
    [391] = {name = "DownExResLuaPanel", stays = true},
}
