return {
    [95260] = "Chat",
    [95261] = "Say something",
    [95262] = "Say",
    [95263] = "Shout",
    [95264] = "[{0} {1}, {2}]",
    [95265] = "{0}: {1}",
    [95266] = "Nobody has heard that.",
    [95267] = "That is in {0}, at {1}, {2}.",
    [95268] = "Your last line may not have arrived.",
    [95269] = "These emoji cannot be shown here.",
}
