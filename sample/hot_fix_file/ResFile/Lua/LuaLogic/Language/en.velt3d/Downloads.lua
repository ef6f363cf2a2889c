return {
    [95800] = "Downloading",
    [95801] = "All here",
    [95802] = "Downloads",
    [95803] = "The Long Reeds and their beasts arrive while you play.",
    [95804] = "Everything has arrived. Safe travels!",
    [95805] = "Files",
    [95806] = "Size",
    [95807] = "Full speed",
    [95808] = "Fetching what this hero will meet",
    [95809] = "{0} of {1} files",
    [95810] = "Still downloading: {0}",
}
