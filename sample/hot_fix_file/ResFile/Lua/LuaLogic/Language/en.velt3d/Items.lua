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
    [95010] = "Your bag is full.\nSold {0} for {1} coins.",
    [95014] = "worn",
    [95015] = "{1} ×{0}",
    [96450] = "Attack +{0}",
    [96451] = "Health +{0}",
    [96452] = "Defence +{0}",
    [96453] = "Restores {0} % of your health.",
    [96454] = "Restores {0} % of your spirit.",

    -- Why a potion is not drunk.
    [95020] = "You are at full health.",
    [95021] = "You have no oil left.",
    [95022] = "Your spirit is full.",
    [95023] = "You have no tea left.",
}
