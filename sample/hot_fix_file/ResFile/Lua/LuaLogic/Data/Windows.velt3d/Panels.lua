return {
    [29] = {name = "InDuplicateUI", layer = 1},
    [66] = {name = "PKModePopPanel", layer = 5, folder = "Pop/"},
    [78] = {name = "DailyActivityInfoPanel", layer = 5, folder = "Pop/"},
    [263] = {name = "GuildDuplicatePreTime", layer = 5, stays = true},
    [1042] = {name = "BagItemSplitPopPanel", layer = 5},
}
