return {
    -- The bag.
    [95001] = "Bag",
    [95002] = "Use",
    [95003] = "Choose something to look at it.",
    [95004] = "Use {0}?",
}
