-- Notes on name plates.
return {
    [94701] = "away",
    [94702] = "holds the claim",
}
