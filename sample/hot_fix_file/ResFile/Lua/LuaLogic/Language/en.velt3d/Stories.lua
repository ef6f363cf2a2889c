return {
    -- The maps.
    [97001] = "Map",
    [97002] = "{0}: where to?",
    [97003] = "For levels {0} to {1}",
    [97004] = "Portal",

    -- Camera flights.
    [97010] = "Skip",
    [97011] = "Lanternfall, where the light is kept for all who are still on the road.",
    [97012] = "But out in the marsh the lanterns are dying, one each night.",
    [97013] = "The keeper has sent for help. You are all that came.",
    [97014] = "The Drowned Warden",

    -- The tutorial.
    [97020] = "Skip tutorial",
    [97021] = "I have packed a few things for you. Look into your bag.",
    [97022] = "Oil heals, tea restores spirit. You drink when you run low, or press the flask.",
    [97023] = "Walk with the stick, or choose your quest, and your feet will find the way.",
    [97024] = "Skip the tutorial? It has three short steps.",
}
