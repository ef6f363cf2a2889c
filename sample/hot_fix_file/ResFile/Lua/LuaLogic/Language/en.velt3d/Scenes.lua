return {
    -- Travelling.
    [80024] = "Reborn ",
    [84040] = "That road opens at level {0}, after {1}.",
    [84041] = "That road opens at level {0} of your second life, after {1}.",
    [84073] = "That road opens at level {0}.",
    [84074] = "That road opens at level {0} of your second life.",
    [84245] = "You are there already.",
    [84246] = "You have no wings left, and no diamonds for new ones.",
    [84247] = "A flight costs a diamond. Fly?",
    [85106] = "Travel to ",
    [85219] = "Other players may attack you there. Go on?",
}
