return {
    [25] = {name = "BagSysWindowUI"},
}
