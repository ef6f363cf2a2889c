return {
    [26] = {name = "ChatWindowUI"},
}
