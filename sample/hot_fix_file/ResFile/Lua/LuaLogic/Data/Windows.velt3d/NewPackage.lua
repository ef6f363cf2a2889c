return {
    [294] = {name = "NewApkDowmPanel"},
}
