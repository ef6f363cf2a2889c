return {
    [32] = {name = "MapWindowUI", tabs = {
        {text = 97001, icon = "map_scroll", panels = {1041}},
        {text = 97001, icon = "map_scroll", panels = {1040}},
    }},
    [1040] = {name = "WorldMapPanel", parent = 32},
    [1041] = {name = "PlacesPanel", parent = 32},
}
