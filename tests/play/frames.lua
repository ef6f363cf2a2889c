-- The framed windows: tabs, child panels and the currency bar of the character window, and the settings.
local player = include("lib/player.lua")
local fitsAllScreens = include("lib/screens.lua")
local press, hero, settings = player.press, player.hero, player.settings

-- Returns the names of the child panels that a frame shows, as in "Portrait Skills".
local function panels(window)
    return lua(([[
        local parent, shown = Core.SceneObject.Find("%sFrame/Panels").transform, {}
        for i = 0, parent.childCount - 1 do
            local panel = parent:Child(i).gameObject
            if panel:Get("LuaUI").IsShow then shown[#shown + 1] = panel.name:match("^(.*)Panel") end
        end
        table.sort(shown)
        return table.concat(shown, " ")]]):format(window))
end
local function openTab(window, tab)
    press(window .. "Frame/Tabs/Button" .. tab)
    wait(0.2)
end
local function close(window)
    press(window .. "Btn_Close/Image")
    waitfor(player.seen("Menu/Hero"))
    wait(0.2)
end
local function control(panel, name) return ("%sSettingsPanel(Clone)/Page/%s"):format(panel, name) end
local function isOn(path) return lua(("return Core.SceneObject.Find('%s'):Get('Toggle').isOn"):format(path)) end
local function isWorldDrawn() return lua("return Core.Global.Instance.Camera_Game.activeSelf") end

player.enterGame(2, "Ilvane")
wait(1)
shot("01-hud")

-- ---- settings take effect ----
press("Menu/Settings")
wait(0.5)
assert(isOn(control("Picture", "High")) and isWorldDrawn())
shot("02-picture")
press(control("Picture", "Low"))
assert(lua("return Core.SystemSetting.quality == Core.QualitySetting.LOW"))
assert(not lua("return Core.Global.Instance.Camera_Game:Get('PostProcessing').enabled"))
assert(not isOn(control("Picture", "High")))

openTab(settings, 2)
press(control("Sound", "Music"))
assert(not lua("return Core.SoundManager.Instance.CanPlayBGM"))
local slider = find(control("Sound", "EffectsVolume"))
drag(slider.x, slider.y, slider.x + 131, slider.y)
local volume = lua("return Core.SoundManager.Instance.volume")
assert(math.abs(volume - 0.8) < 0.02, volume)
shot("03-sound")

openTab(settings, 3)
press(control("World", "Wings"))
press(control("World", "Players"))
assert(lua("return Core.SystemSetting.GetConfigInt(112, true) + Core.SystemSetting.GetInt(108, true)") == 2)
shot("04-world")

openTab(settings, 4)
press(control("Game", "Joystick"))
assert(lua("return Core.SystemSetting.GetInt(110, false, 1)") == 0)
shot("05-game")
close(settings)

-- ---- tabs change the child panel; a locked one has no button ----
press("Menu/Hero")
wait(0.6)
assert(panels(hero) == "Attributes Portrait", panels(hero))
assert(not isWorldDrawn(), "at low quality the world rests behind a frame")
assert(not find(hero .. "Frame/Tabs/Button2").active)
shot("06-hero")
openTab(hero, 3)
assert(panels(hero) == "Portrait Skills", panels(hero))
assert(find(hero .. "Frame/Title/Text").text:find("Skills"))
shot("07-skills")

lua("Core.UIMgr.Instance:GetUI(10):ResetBtnIndex(1)")
player.told("You cannot use this yet.")
assert(panels(hero) == "Portrait Skills")
wait(0.3)
shot("08-locked")

-- ---- money pulses the bar ----
for _, case in ipairs {{"money", "Money"}, {"diamonds", "Diamonds"}, {"bound", "BoundDiamonds"}} do
    local amount = hero .. "Frame/" .. case[2]
    local function scale() return lua(("return Core.SceneObject.Find('%s/Icon').transform.localScale.x"):format(amount)) end
    local before = tonumber(find(amount .. "/Text").text)
    server(("give %s 750"):format(case[1]))
    waitfor(function() return scale() > 0.79 end, 2)
    assert(tonumber(find(amount .. "/Text").text) == before + 750, find(amount .. "/Text").text)
    shot("09-" .. case[1])
    waitfor(function() return scale() < 0.61 end, 1)
    wait(0.5)
    assert(math.abs(scale() - 0.7) < 0.001)
end

-- ---- closing brings the world back ----
close(hero)
assert(isWorldDrawn() and not find("UIRoot/ScreenCapture").active)
shot("10-world-again")

-- ---- levels unlock the tab; the window opens where it was left ----
server("give exp 5000")
waitfor(function() return lua("return PlayerMediator.state.level") >= 5 end)
press("Menu/Hero")
wait(0.6)
assert(panels(hero) == "Portrait Skills")
fitsAllScreens("11-skills")
openTab(hero, 2)
assert(panels(hero) == "Legend Portrait")
wait(3)
shot("11-legend")
fitsAllScreens("11-legend")
key("Escape")

-- ---- a minute later the frame is destroyed with its panels; a new one reads the stored settings ----
waitfor(function() return find(settings .. "Frame") == nil end, 70)
press("Menu/Settings")
openTab(settings, 3)
assert(not isOn(control("World", "Wings")) and isOn(control("World", "Pets")))

-- ---- back to the characters ----
openTab(settings, 4)
press(control("Game", "Characters"))
press(player.question .. "Ok")
waitfor(player.seen(player.characters .. "Enter"))
wait(1)
assert(not player.isShown("SystemSettingsWindowUI") and not find("UIRoot/ScreenCapture").active)
shot("12-characters")
press(player.characters .. "Enter")
waitfor(player.seen("Menu/Hero"), 15)
wait(1)
assert(isWorldDrawn())
shot("13-back")
