return {
    -- Windows and their buttons.
    [82249] = "OK",
    [82254] = "Cancel",
    [84242] = "OK ({0})",
    [84434] = "Do not ask again",
    [87000] = "You cannot use this yet.",
    [87042] = "This window does not open right now",
    [87043] = "This window does not close right now",
    [89857] = "This belongs to a later chapter.",
    [89858] = "all day",
    [89859] = "You cannot look at this yet.",
    [89864] = "Pet",
    [89865] = "Strength",
    [89866] = "Spirit",
    [89867] = "Blessing",
}
