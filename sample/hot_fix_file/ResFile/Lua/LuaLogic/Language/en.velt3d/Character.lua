return {
    [95500] = "Profile",
    [95501] = "Legend",
    [95502] = "Skills",
    [95503] = "Condition",
    [95504] = "Health",
    [95505] = "Spirit",
    [95506] = "Experience",
    [95507] = "Place",
    [95508] = "The old story",
    [95509] = "Known skills",
    [95510] = "{0}  <color=#8FC7FF>{1} spirit</color>",
    [95514] = "{0} % damage",
    [95515] = "{0} % damage to {1} foes",
    [95516] = "{0}, then {1} % a second for {2} s",
    [95517] = "{0}, {1}",
    [95511] = "The first warriors were woodcutters. When the mist came out of the reeds they stayed at the gate " ..
        "all night, and in the morning the lanterns were still burning.",
    [95512] = "The first mages trimmed the lanterns of the gate. They listened to the flames for so long that " ..
        "one night the flames began to listen to them.",
    [95513] = "The first assassins were eel fishers. They alone knew the paths through the reeds, and they " ..
        "walked them without a light and without a sound.",
}
