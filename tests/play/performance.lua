-- The device changes to 60 frames a second, and from the middle to the high quality, once the world has run like
-- that for some seconds. The fixed clock has 60 frames a second; for a slow machine the clock that the trial
-- reads is made faster.
local player = include("lib/player.lua")

local function limit() return lua("return Core.Engine.FrameLimit()") end
local function level() return lua("return Core.Quality.Level()") end
local function stored(setting) return lua(("return Core.SystemSetting.GetInt(%d, false, 0)"):format(setting)) end
local function isOwn() return lua("return Core.SystemSetting.Haskey(117, true) and Core.SystemSetting.GetInt(117, true)") end
local scene = 1001
local function changeMap(rate)
    scene = 2003 - scene
    server("goto " .. scene)
    waitfor(function() return player.isShown("LoadWindowUI") end, 5)
    if rate then assert(limit() == rate, "the rate of a loading window") end
    waitfor(function() return player.isInGame() and not player.isShown("LoadWindowUI") end, 20)
end
-- From now on a frame takes so many times as long as the fixed clock says.
local function pretend(times)
    lua(([[
        realClock = realClock or os.clock
        local last, now = realClock(), os.clock()
        os.clock = function()
            local real = realClock()
            now, last = now + (real - last) * (%s), real
            return now
        end]]):format(times))
end

player.enterGame(1, "Ann")
wait(5)
assert(limit() == 30, "with a clock that shows nothing about the machine there is no trial")

-- ---- the frame rate ----
lua "Core.Engine.HasFixedClock = function() return false end"
changeMap(30)
wait(5)
assert(limit() == 60 and stored(117) == 0, "the trial runs")
changeMap(30)
wait(5)
player.logInAgain()
waitfor(player.isInGame, 10)
assert(stored(117) == 0, "a trial that was cut short says nothing")
wait(14)
assert(limit() == 60 and stored(117) == 60, "a fast machine")
assert(not isOwn(), "it is not the character's choice")
changeMap(60)

lua [[
    Core.SystemSetting.DeleteKey(117, false)
    Core.Engine.SetFrameLimit(30)]]
pretend("1.5")
changeMap()
wait(5)
assert(limit() == 60, "it is tried again")
wait(7)
assert(limit() == 30 and stored(117) == 0, "a slow machine")
changeMap()
wait(5)
assert(limit() == 30, "it is not tried again and again")
local function passDays(days) lua(("local time = os.time os.time = function() return time() + %d * 24 * 3600 end"):format(days)) end
passDays(5)
changeMap()
wait(5)
assert(limit() == 30, "nor in the next days")
passDays(2)
changeMap()
wait(5)
assert(limit() == 60, "a week later")
wait(7)

-- ---- the quality, which begins in the middle on a machine with a graphics card ----
local function begin(times)
    lua "Core.SystemSetting.DeleteKey(105, false) Core.Quality.SetLevel(1)"
    passDays(7)
    pretend(times)
    changeMap()
    assert(level() == 1)
end
-- Lets so many seconds pass, and returns the levels that were shown.
local function levels(seconds)
    local shown = {level()}
    for _ = 1, seconds * 10 do
        wait(0.1)
        if level() ~= shown[#shown] then shown[#shown + 1] = level() end
    end
    return table.concat(shown, " ")
end

begin("1")
wait(4)
player.press(player.hud .. "Menu/Settings")
player.press("PictureSettingsPanel(Clone)/Page/Middle")
assert(stored(105) == 3, "a tap on the quality that is on already is a choice, too")
player.press(player.settings .. "Btn_Close/Image")
assert(levels(12) == "1", "the player's choice")

lua "Core.Preferences.SetInt('quality_trials', 3)"
begin("1")
assert(levels(12) == "1", "it has been tried three times")
lua "Core.Preferences.Delete('quality_trials')"

begin("1")
assert(levels(11) == "1 2" and stored(105) == 0, "the high quality is tried")
changeMap()
assert(levels(3) == "2", "it stays in the next map")
player.logInAgain()
waitfor(player.isInGame, 10)
assert(levels(11) == "2" and stored(105) == 5, "a fast machine")

-- It grows hot, and shows two thirds of the frames.
pretend("1.5")
assert(levels(45) == "2 1" and stored(105) == 0 and limit() == 60, "first the quality goes back")
wait(45)
assert(limit() == 30 and stored(117) == 0, "then the frame rate")
changeMap()
assert(levels(12) == "1" and limit() == 30, "neither is tried again at once")

begin("1")
wait(25)
assert(level() == 2 and limit() == 60)
player.press(player.hud .. "Menu/Settings")
player.press("PictureSettingsPanel(Clone)/Page/High")
player.press(player.settings .. "Btn_Close/Image")
pretend("1.5")
assert(levels(100) == "2" and stored(105) == 5 and limit() == 30, "what the player has chosen stays")

begin("Core.Quality.Level() == 2 and 3 or 1")
assert(levels(32) == "1 2 1" and stored(105) == 0, "too slow, or busy at that moment")
changeMap()
assert(levels(10) == "1", "it is not tried again at once")
assert(lua "return Core.Preferences.GetInt('quality_trials')" == 3)
