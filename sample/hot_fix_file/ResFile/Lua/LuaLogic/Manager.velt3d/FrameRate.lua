-- 60 frames a second where the machine keeps up. It is tried in the world and then stored for the device, not
-- for the character: the start-up reads it from there, so already the first loading window runs at that rate.
-- A character whose player has chosen a rate in the settings keeps that one.

local GAME_STATE_CHANGED, inGame = 110, 4
local setting, usual, smooth = 117, 30, 60
local enough = 57  -- frames a second; a display may show a little less than 60
local settleSeconds, trialSeconds = 3, 5
local pause, trial = "FrameRatePause", "FrameRateTrial"  -- timers

local store, engine = Core.SystemSetting, Core.Engine
local began, frames  -- of the trial that runs
local hasFailed = false  -- one try in each run of the client

local function isChosen() return store.Haskey(setting, true) end

local function stop(rate)
    Core.TimeMgr.Instance:RmvTimeInterval(pause)
    Core.TimeMgr.Instance:RmvTimeInterval(trial)
    if began and not isChosen() then engine.SetFrameLimit(rate) end
    began = nil
end

local function count()
    frames = frames + 1
    local seconds = os.clock() - began
    if seconds < trialSeconds then return end
    local keepsUp = frames / seconds >= enough
    hasFailed = not keepsUp
    if keepsUp and not isChosen() then store.SetInt(setting, smooth, false) end
    stop(keepsUp and smooth or usual)
end

local function start()
    if isChosen() then return end
    began, frames = os.clock(), 0
    engine.SetFrameLimit(smooth)
    Core.TimeMgr.Instance:AddTimeInterval(trial, Core.TimerStruct(-1, true, count, -1))
end

-- With the fixed clock all frames last the same, and a processor that also draws has enough to do.
local function canTry()
    return not engine.HasFixedClock() and Core.Quality.Recommended() > 0 and not store.Haskey(setting, false)
end

Core.EventConnLua.Instance:RegistEvent(GAME_STATE_CHANGED, "FrameRate", function(packet)
    stop(usual)
    if packet:GetInt(0) ~= inGame or hasFailed or isChosen() or not canTry() then return end
    Core.TimeMgr.Instance:AddTimeInterval(pause, Core.TimerStruct(settleSeconds, false, start, -1))
end)
