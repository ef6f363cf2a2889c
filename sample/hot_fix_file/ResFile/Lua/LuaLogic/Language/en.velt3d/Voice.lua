return {
    [95280] = "Release to send",
    [95281] = "Hold the button while you speak.",
    [95282] = "The voice message was not sent.",
    [95283] = "The voice message cannot be played.",
    [95284] = "[Listen]",
    [95285] = "Voice messages are not available.",
    [95286] = "The microphone is forbidden. Allow it in your phone's settings.",
}
