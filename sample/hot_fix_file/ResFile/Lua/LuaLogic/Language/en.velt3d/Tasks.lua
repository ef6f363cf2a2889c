return {
    -- The quest tracker.
    [95600] = "Speak with {0}",
    [95601] = "Return to {0}",
    [95602] = "{0}  <color=#FFD473>{1}/{2}</color>",
    [95603] = "The lanterns burn again",
    [95604] = "Hunt on, or try the Trials",
    [95605] = "Fly",
    -- The dialogue.
    [95610] = "Accept",
    [95611] = "Complete",
    [95612] = "Farewell",
    [95613] = "{0} ({1})",
    [95614] = "{0} experience",
    [95615] = "{0} coins",
    [95616] = "Picking {0}",
    -- Notices.
    [95620] = "New quest: {0}",
    [95621] = "Quest complete: {0}",
    [95622] = "There is no way there.",
}
