-- Things that a player can own. What a line leaves out is 0 or empty.
return {
    [101] = {
        name = "Lantern Oil", about = "Warms the hands, and a little more.", icon = "item_oil",
        kind = 1, stack = 99, price = 4, heals = 0.25,
    },
    [102] = {
        name = "Reed Tea", about = "Clears the head.", icon = "item_tea",
        kind = 1, stack = 99, price = 6, calms = 0.25,
    },
    [201] = {
        name = "Woodcutter's Axe", about = "It has seen worse than boars.", icon = "item_axe",
        kind = ItemProp.ItemType_Equip_Weapon, calling = 1, level = 1, quality = 1, price = 40, model = 11,
    },
    [202] = {
        name = "Willow Staff", about = "Hums when it rains.", icon = "item_staff",
        kind = ItemProp.ItemType_Equip_Weapon, calling = 2, level = 1, quality = 1, price = 40, model = 12,
    },
    [203] = {
        name = "Fish Knife", about = "Small, quick and cold.", icon = "item_dagger",
        kind = ItemProp.ItemType_Equip_Weapon, calling = 3, level = 1, quality = 1, price = 40, model = 13,
    },
}
