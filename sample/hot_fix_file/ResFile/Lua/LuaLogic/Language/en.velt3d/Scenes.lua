return {
    -- Travelling.
    [80024] = "Reborn ",
    [84040] = "{0} opens later in the story.",
    [84041] = "{0} opens at {1}.",
    [84073] = "{0} is still closed.",
    [84074] = "{0} opens at {1}.",
    [84245] = "You are there already.",
    [84246] = "You have no wings left, and no diamonds for new ones.",
    [84247] = "A flight costs {0} diamonds. Fly?",
    [85106] = "Travel to ",
    [85219] = "Other players may attack you there. Go on?",
}
