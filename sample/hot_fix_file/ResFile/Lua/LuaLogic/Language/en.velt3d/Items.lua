return {
    -- The bag.
    [95001] = "Bag",
    [95002] = "Use",
    [95003] = "Choose something to look at it.",
    [95004] = "Use {0}?",
    [95005] = "Wear",
    [95006] = "Put on {0}?",
    [95007] = "Sell",
    [95008] = "Sell {0} for {1} coins?",
    [95009] = "You are wearing it.",
    [95014] = "worn",
    [95015] = "{0} {1}",
    [96450] = "Attack +{0}",
    [96451] = "Health +{0}",
    [96452] = "Defence +{0}",
}
