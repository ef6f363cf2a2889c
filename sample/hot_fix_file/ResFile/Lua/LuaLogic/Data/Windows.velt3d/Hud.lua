return {
    [2] = {name = "InGameUI", layer = 1},
}
