return {
    -- Callings, and kinds of actors.
    [80020] = "Wanderer",
    [80021] = "Warrior",
    [80022] = "Mage",
    [80023] = "Assassin",
    [89843] = "Player",
    [89844] = "Monster",
    [89845] = "Pet",
    [89846] = "Item",
    [89847] = "Skill",
    [89848] = "Something",
    [89879] = "Any calling",

    -- Names over heads.
    [81138] = "Level {0}",
    [82279] = "spent",
    [84254] = " (friend)",
    [89816] = " wakes in ",
    [89817] = "Wakes in ",
}
