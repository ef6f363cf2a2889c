-- Monsters and people by the numbers that the server calls them by, and what players are made of.
return {
    monsters = {
        [1] = {
            name = "Reed Boar", level = 3, model = "ResFile/Model/Monster/Monster_01",
            radius = 1, turnSpeed = 720, shadow = 1.2, sounds = {born = "", die = "90031#100"},
        },
    },
    people = {
        [1] = {name = "Ilva", title = "Keeper of the lanterns"},
        [2] = {name = "Oskar", title = "Ferryman"},
    },
    -- By calling: body, left and right hand.
    players = {
        [1] = {body = 1, right = 11, radius = 0.5, height = 2, deathSound = 90032, bars = "80#70#40#30"},
        [2] = {body = 2, right = 12, radius = 0.5, height = 2, deathSound = 90033, bars = "30#40#90#60"},
        [3] = {body = 3, right = 13, radius = 0.5, height = 2, deathSound = 90033, bars = "60#40#50#90"},
    },
    -- The templates of models, in the world and in windows.
    models = {
        [1] = "ResFile/Model/Player/Warrior",
        [2] = "ResFile/Model/Player/Mage",
        [3] = "ResFile/Model/Player/Assassin",
        [11] = "ResFile/Model/Weapon/Axe",
        [12] = "ResFile/Model/Weapon/Staff",
        [13] = "ResFile/Model/Weapon/Dagger",
    },
    mounts = {},
}
