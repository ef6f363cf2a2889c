-- The device changes to 60 frames a second once the world has run at that rate for some seconds. The
-- fixed clock has 60 frames a second; for a slow machine the clock that the trial reads is made faster.
local player = include("lib/player.lua")

local function limit() return lua("return Core.Engine.FrameLimit()") end
local function stored() return lua("return Core.SystemSetting.GetInt(117, false, 0)") end
local function isOwn() return lua("return Core.SystemSetting.Haskey(117, true) and Core.SystemSetting.GetInt(117, true)") end
local function goTo(scene, rate)
    server("goto " .. scene)
    waitfor(function() return player.isShown("LoadWindowUI") end, 5)
    assert(limit() == (rate or 30), "the rate of a loading window")
    waitfor(function() return player.isInGame() and not player.isShown("LoadWindowUI") end, 20)
end

player.enterGame(1, "Ann")
wait(5)
assert(limit() == 30, "with a clock that shows nothing about the machine there is no trial")

lua "Core.Engine.HasFixedClock = function() return false end"
goTo(1002)
wait(5)
assert(limit() == 60 and stored() == 0, "the trial runs")
goTo(1001)
wait(5)
server("send MsgBeKicked")
player.press(player.question .. "Ok")
waitfor(player.seen(player.login .. "Frame/Enter"), 10)
assert(limit() == 30, "a trial ends with its session")
player.returnToGame()
waitfor(player.isInGame, 10)
assert(stored() == 0, "a trial that was cut short says nothing")
wait(9)
assert(limit() == 60 and stored() == 60, "a fast machine")
assert(not isOwn(), "it is not the character's choice")
goTo(1002, 60)

lua [[
    Core.SystemSetting.DeleteKey(117, false)
    Core.Engine.SetFrameLimit(30)
    local clock = os.clock
    os.clock = function() return 1.5 * clock() end]]
goTo(1001)
wait(5)
assert(limit() == 60, "it is tried again")
wait(7)
assert(limit() == 30 and stored() == 0, "a slow machine")
goTo(1002)
wait(5)
assert(limit() == 30, "it is not tried again and again")
