return {
    -- The ranking.
    [95010] = "Heroes of Lanternfall",
    [95011] = "Heroes",
}
