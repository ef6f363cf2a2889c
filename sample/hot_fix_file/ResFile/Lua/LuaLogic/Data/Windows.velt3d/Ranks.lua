return {
    [33] = {name = "RankListWindowUI"},
}
