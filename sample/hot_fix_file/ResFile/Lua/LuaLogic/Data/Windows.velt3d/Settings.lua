return {
    [34] = {name = "SystemSettingsWindowUI", tabs = {
        {text = 95551, icon = "icon_picture", panels = {611}},
        {text = 95552, icon = "icon_sound", panels = {612}},
        {text = 95553, icon = "map_scroll", panels = {613}},
        {text = 95554, icon = "icon_settings", panels = {614}},
        {text = 95588, icon = "switch_auto", panels = {615}},
    }},
    [611] = {name = "PictureSettingsPanel", parent = 34},
    [612] = {name = "SoundSettingsPanel", parent = 34},
    [613] = {name = "WorldSettingsPanel", parent = 34},
    [614] = {name = "GameSettingsPanel", parent = 34},
    [615] = {name = "AutoSettingsPanel", parent = 34},
}
