return {
    [95850] = "New version",
    [95851] = "A gift for those who update",
    [95852] = "Download",
    [95853] = "Pause",
    [95854] = "Resume",
    [95855] = "Install",
    [95856] = "You can play on while it downloads.",
    [95857] = "The download is paused.",
    [95858] = "The new version is ready to install.",
    [95859] = "The download has failed.",
    [95860] = "The download cannot begin now. Please try again later.",
    [95861] = "Waiting for the server. It goes on by itself.",
}
