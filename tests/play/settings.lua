-- What the player sets reaches the game: for each character after a login and a reconnect, for the auto battle,
-- and for the side of the notch.
local player, walker = include("lib/player.lua"), include("lib/walker.lua")
local fitsAllScreens = include("lib/screens.lua")

local function control(panel, name) return ("%sSettingsPanel(Clone)/Page/%s"):format(panel, name) end
local function openTab(tab)
    player.press(player.hud .. "Menu/Settings")
    player.press(player.settings .. "Frame/Tabs/Button" .. tab)
    wait(0.3)
end
local function close()
    player.press(player.settings .. "Btn_Close/Image")
    waitfor(player.seen(player.hud .. "Menu/Settings"))
    wait(0.3)
end
-- Moves a slider's handle to that part of its way.
local function slide(path, part)
    local ends = lua(([[
        local room = Core.SceneObject.Find("%s/Track/Room")
        local camera, rect = Core.SceneObject.Find("UICamera"):Get("Camera"), room:Get("RectTransform").size
        local unit, at = Core.SceneObject.Find("UIRoot").transform.localScale.x, room.transform.position
        local from = camera:WorldToScreen(at - Core.Vector3(rect.x / 2 * unit, 0, 0))
        local to = camera:WorldToScreen(at + Core.Vector3(rect.x / 2 * unit, 0, 0))
        return {from.x, to.x, to.y}]]):format(path))
    drag(ends[1] + 5, ends[3], ends[1] + part * (ends[2] - ends[1]), ends[3])
    wait(0.1)
end

player.enterGame(1, "Ann")

-- ---- the options of a character ----
local function inForce()
    return lua([[
        local get = Core.SystemSetting.GetConfigInt
        return ("%d frames, %d players, boss %d, warning %d, effects %d"):format(Core.Engine.FrameLimit(),
            Core.GhostModelHide.m_maxPlayerActiveCount, get(115, true), get(116, true),
            PlayerMediator.GetEntityProp(EntityProp.player_no_show_skill_eff))]])
end
local function expect(settings, when)
    local are = inForce()
    assert(are == settings, ("%s: %s"):format(when, are))
end
local defaults, own = "30 frames, 20 players, boss 0, warning 0, effects 0", "60 frames, 50 players, boss 1, warning 1, effects 1"

expect(defaults, "a new character")
openTab(1)
player.press(control("Picture", "Smooth"))
player.press(player.settings .. "Frame/Tabs/Button3")
player.press(control("World", "BossEffects"))
player.press(control("World", "Players"))
slide(control("World", "MostPlayers"), 1)
assert(find(control("World", "MostPlayers") .. "/Text").text == "At most 50 of them")
player.press(player.settings .. "Frame/Tabs/Button4")
player.press(control("Game", "HealthWarning"))
close()
expect(own, "what the player has set")

server("cut")
waitfor(function() return server("status"):find("players=0") end, 5)
waitfor(function() return server("status"):find("players=1") and player.isShown("InGameUI") end, 30)
wait(1)
expect(own, "after a reconnect")

local function enter(account, go)
    player.beKicked()
    player.logIn(account)
    go()
    waitfor(function() return player.isShown("InGameUI") end, 20)
    wait(0.5)
end
enter("bob", function() player.create(2, "Bob") end)
expect(defaults, "another character")
enter("ann", function()
    player.press(player.prepare .. "Enter")
    player.press(player.characters .. "Enter")
end)
expect(own, "the first one again")

-- ---- the warning at low health ----
local function isWarned() return find(player.hud .. "Warning").active end
server("life off")
openTab(5)
slide(control("Auto", "AutoHealth"), 0)
assert(find(control("Auto", "AutoHealth") .. "/Text").text == "No oil")
player.press(control("Auto", "AutoTrophies"))
close()
server("hurt me " .. walker.onServer().hp - 30)
wait(0.5)
assert(not isWarned(), "the warning is switched off")
openTab(4)
player.press(control("Game", "HealthWarning"))
close()
assert(isWarned())
wait(0.5)
shot("02-low-health")

-- ---- the hero drinks, and the auto battle picks up, what the player allows ----
server("remove monsters")
local oil = player.count(40057)
tap(player.hud .. "Switches/Auto")
server("drop 502 14 0")
server("drop 40060 0 14")
local tea = player.count(40060)
waitfor(function() return player.count(40060) > tea end, 10)
wait(3)
assert(player.count(502) == 0 and player.count(40057) == oil and isWarned())
openTab(5)
slide(control("Auto", "AutoHealth"), 0.5)
assert(find(control("Auto", "AutoHealth") .. "/Text").text:find("^Oil below [45][05] %% health$"))
close()
waitfor(function() return player.count(40057) < oil and not isWarned() end, 10)
tap(player.hud .. "Switches/Auto")

-- ---- the side of the notch ----
local function margins()
    local left, right = table.unpack(lua([[
        local rect = Core.UIRootManager.Instance.FirstUI:Get("RectTransform")
        return {rect.offsetMin.x, -rect.offsetMax.x}]]))
    return ("%.0f %.0f"):format(left, right)
end
local function turn(orientation, expected)
    device("orientation", orientation)
    wait(0.3)
    assert(margins() == expected, ("turned to %d: %s"):format(orientation, margins()))
end
device("cutout", "0 0.05 0 0")
device("size", "1600x720")
turn(3, "64 0")
turn(4, "0 64")
turn(5, "0 64")  -- flat on a table
openTab(4)
player.press(control("Game", "Orientation"))
wait(0.1)
assert(margins() == "64 64", margins())
close()
turn(3, "64 64")
server("hurt me " .. walker.onServer().hp - 30)
wait(0.7)
shot("03-notch")
fitsAllScreens("the HUD between two margins")
