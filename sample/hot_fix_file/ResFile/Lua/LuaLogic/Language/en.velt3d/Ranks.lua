return {
    [95011] = "Heroes",
    [95012] = "Your place: {0}",
    [95013] = "You are not among them yet.",
}
