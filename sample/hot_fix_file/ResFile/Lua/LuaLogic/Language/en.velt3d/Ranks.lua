return {
    [95010] = "Heroes of Lanternfall",
    [95011] = "Heroes",
    [95012] = "Your place: {0}",
    [95013] = "You are not among them yet.",
}
