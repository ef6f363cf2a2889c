-- Things that a player can own. The local server reads this file too. The client knows the two potions
-- by their ids; they restore a part of the maximum. Each row needs a `name` and an `icon`. What else it
-- leaves out it takes from `usual`, or it does not have it.
local weapon, cloth, wing = ItemProp.ItemType_Equip_Weapon, ItemProp.ItemType_Equip_Cloth, ItemProp.ItemType_Equip_Wing
local potion, trophy = 1, 2
local usual = {about = "", kind = trophy, stack = 1, price = 0, quality = 0}

local items = {
    [40057] = {
        name = "Lantern Oil", about = "Warms the hands, and a little more.", icon = "item_oil",
        kind = potion, stack = 99, price = 4, heals = 0.35, cooldownSeconds = 5,
    },
    [40060] = {
        name = "Reed Tea", about = "Clears the head.", icon = "item_tea",
        kind = potion, stack = 99, price = 6, calms = 0.35, cooldownSeconds = 5,
    },
    [201] = {
        name = "Woodcutter's Axe", about = "It has seen worse than boars.", icon = "item_axe",
        kind = weapon, calling = 1, level = 1, quality = 1, price = 40, model = 11, attack = 6,
    },
    [202] = {
        name = "Willow Staff", about = "Hums when it rains.", icon = "item_staff",
        kind = weapon, calling = 2, level = 1, quality = 1, price = 40, model = 12, attack = 6,
    },
    [203] = {
        name = "Fish Knife", about = "Small, quick and cold.", icon = "item_dagger",
        kind = weapon, calling = 3, level = 1, quality = 1, price = 40, model = 13, attack = 6,
    },
    [211] = {
        name = "Emberedge", about = "Still warm from Bram's forge.", icon = "item_axe",
        kind = weapon, calling = 1, level = 1, quality = 3, price = 160, model = 21, attack = 14,
    },
    [212] = {
        name = "Moonlamp Staff", about = "Its light falls upwards.", icon = "item_staff",
        kind = weapon, calling = 2, level = 1, quality = 3, price = 160, model = 22, attack = 14,
    },
    [213] = {
        name = "Heron's Beak", about = "Waits, and then it does not.", icon = "item_dagger",
        kind = weapon, calling = 3, level = 1, quality = 3, price = 160, model = 23, attack = 14,
    },
    [301] = {
        name = "Lamplighter's Mail", about = "Brass over blue wool.", icon = "item_outfit",
        kind = cloth, calling = 1, level = 1, quality = 3, price = 200, model = 4, health = 80, defence = 25,
    },
    [302] = {
        name = "Lamplighter's Robe", about = "Rain slides off it.", icon = "item_outfit",
        kind = cloth, calling = 2, level = 1, quality = 3, price = 200, model = 5, health = 80, defence = 25,
    },
    [303] = {
        name = "Lamplighter's Leathers", about = "They never creak.", icon = "item_outfit",
        kind = cloth, calling = 3, level = 1, quality = 3, price = 200, model = 6, health = 80, defence = 25,
    },
    [401] = {
        name = "Moth Wings", about = "For one who carried the light home.", icon = "item_wings",
        kind = wing, level = 1, quality = 4, price = 500, model = 31, attack = 5, health = 40,
    },
    [501] = {
        name = "Boar Tusk", about = "Tamsin grinds them into a salve.", icon = "item_tusk",
        kind = trophy, stack = 20, price = 4,
    },
    [502] = {
        name = "Wolf Pelt", about = "Smells of pine and rain.", icon = "item_pelt",
        kind = trophy, stack = 20, price = 12,
    },
    [503] = {
        name = "Bog Pearl", about = "Green, cold and never quite dry.", icon = "item_pearl",
        kind = trophy, stack = 20, quality = 2, price = 24,
    },
    [504] = {
        name = "The First Lantern", about = "It burned under water for a hundred years.", icon = "item_lantern",
        kind = trophy, quality = 4, price = 400,
    },
}

for _, item in pairs(items) do setmetatable(item, {__index = usual}) end
return items
