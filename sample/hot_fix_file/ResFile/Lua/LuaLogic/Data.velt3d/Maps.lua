-- The scenes by their ids. A scene's folder below "ResFile/Scenes/" is called by its id.
return {
    [1001] = {
        name = "Lanternfall Clearing",
        title = "mapname_clearing",  -- the sprite that greets the player
        size = {256, 256},           -- cells of a quarter of a unit
        kind = SceneProp.seWorldScene,
        camera = {distance = 11, height = 6.5, far = 220, angles = "35,0,0"},
        sky = "evening",
        music = 90040,
        picks = true,                -- what falls is picked up by itself
        level = 1,
        spots = {                    -- where hunting pays
            {name = "Reed Boar", monster = 1, level = {1, 8}, reward = "120", at = {{120, 110}, {126, 96}}},
        },
        portals = {{180, 100, to = 1002}},
        arrival = {100, 100},
        block = {x = -180, y = 40, picture = "map_clearing"},
    },
    [1002] = {
        name = "The Long Reeds",
        title = "mapname_reeds",
        size = {256, 256},
        kind = SceneProp.seWorldScene,
        camera = {distance = 11, height = 6.5, far = 180, angles = "35,0,0"},
        sky = "mist",
        music = 90040,
        picks = true,
        level = 5,
        spots = {},
        portals = {{40, 100, to = 1001}},
        arrival = {40, 100},
        block = {x = 160, y = -20, picture = "map_reeds"},
    },
}
