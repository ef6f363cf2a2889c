return {
    [95650] = "Auto battle is on.",
    [95651] = "Auto battle is off.",
    [95652] = "Auto",
    [95653] = "Ride",
}
