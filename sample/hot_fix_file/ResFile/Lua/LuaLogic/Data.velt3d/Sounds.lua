-- Sounds by their ids: the clip below "ResFile/", its loudness, and the seconds until it may be
-- heard again.
return {
    [90001] = {clip = "Sounds/Click", volume = 0.6, again = 0.05},
    [90006] = {clip = "Sounds/LevelUp"},
    [90017] = {clip = "Sounds/Gong"},
    [90018] = {clip = "Sounds/Page"},
    [90024] = {clip = "Sounds/Refused", volume = 0.6},
    [90031] = {clip = "Sounds/Boar", again = 0.4},
    [90032] = {clip = "Sounds/FallenLow"},
    [90033] = {clip = "Sounds/FallenHigh"},
    [90035] = {clip = "Sounds/Bell"},
    [90040] = {clip = "Sounds/Evening", volume = 0.5, pause = 20},  -- music; pause: before it starts again
}
