-- What the machine keeps up with is measured in the world and then stored for the device, not for the character:
-- first 60 frames a second in place of 30, then the high quality in place of the middle one. The start-up reads
-- both, so already the first loading window is drawn like that. Later the machine may grow hot: then it goes one step
-- back at a time. What the player has set himself is left alone.

local GAME_STATE_CHANGED, inGame = 110, 4
local frameRate, performance = 117, 105  -- settings
local usual, smooth = 30, 60             -- frames a second
local middle, high = 3, 5                -- performance
local enough = 0.95                      -- of the frames; a display may show a little less than 60
local settleSeconds, measuredSeconds = 3, 5
local tooFew, watchedSeconds = 0.8, 60   -- of the frames, once a trial has chosen
local timer = "Performance"
local trials, mostTrials = "quality_trials", 3  -- the trials of the high quality on this device

local store, engine = Core.SystemSetting, Core.Engine
local trial  -- a coroutine that goes on with each frame in the world
local isRaised  -- the high quality is being tried. It stays while the player is out of the world

-- A trial costs a slow machine some seconds, but may have met a busy moment. So the next one comes a week later.
local restDays = 7
local lastDays = {[frameRate] = "frame_rate_tried", [performance] = "quality_tried"}
local function today() return os.time() // (24 * 3600) end
local function rest(setting) Core.Preferences.SetInt(lastDays[setting], today()) end
local function isResting(setting)
    local days = today() - Core.Preferences.GetInt(lastDays[setting])
    return days >= 0 and days < restDays  -- the clock may have been set back
end

-- Windows hide the world or slow it down, and a client in the background draws nothing.
local function isWorldSeen()
    return Core.UIMgr.Instance:GetUIStateEx("InGameUI") and Core.Global.Instance.Camera_Game.activeSelf
        and not Core.Window.IsMinimized()
end

-- Waits for so many seconds with the world in sight, and returns the frames per second in them.
local function watch(seconds)
    local frames, passed, last = 0, 0, os.clock()
    while passed < seconds do
        coroutine.yield()
        local now = os.clock()
        if isWorldSeen() and now - last < 1 then frames, passed = frames + 1, passed + now - last end
        last = now
    end
    return frames / passed
end

-- Whether the frame limit is kept.
local function keepsUp()
    watch(settleSeconds)
    local limit = engine.FrameLimit()
    local isKept = watch(measuredSeconds) >= enough * limit
    if engine.FrameLimit() ~= limit then return keepsUp() end  -- it was changed meanwhile
    return isKept
end

local function hasOwnFrameRate() return store.Haskey(frameRate, true) end

local function tryFrameRate()
    if isResting(frameRate) or hasOwnFrameRate() or store.Haskey(frameRate, false) then return end
    watch(settleSeconds)
    if hasOwnFrameRate() then return end
    -- However the trial ends, what is stored holds again.
    local _ <close> = setmetatable({}, {__close = function()
        if not hasOwnFrameRate() then engine.SetFrameLimit(store.GetInt(frameRate, false, usual)) end
    end})
    engine.SetFrameLimit(smooth)
    local isKept = keepsUp()
    if hasOwnFrameRate() or engine.FrameLimit() ~= smooth then return end
    if isKept then store.SetInt(frameRate, smooth, false) else rest(frameRate) end
end

-- The high quality is stored if the machine keeps up with it. Else the middle one is back. After the last trial it
-- stays.
local function tryQuality()
    local function isDecided() return store.Haskey(performance, false) end
    if isDecided() then return end
    if not isRaised then
        local count = Core.Preferences.GetInt(trials)
        if isResting(performance) or count >= mostTrials or Core.Quality.Level() ~= 1 then return end
        if not keepsUp() or isDecided() then return end
        Core.Preferences.SetInt(trials, count + 1)
        rest(performance)
        store.Save()  -- at once, in case that the device cannot draw it at all
        isRaised = true
        SystemSettingsManager.ShowPerformance(high)
    end
    local isKept = keepsUp()
    isRaised = false
    if isDecided() then return end
    if isKept then SystemSettingsManager.StorePerformance(high, true) else SystemSettingsManager.ShowPerformance(middle) end
end

local function isFrameRateByTrial() return store.Haskey(frameRate, false) and not hasOwnFrameRate() end

-- Takes back what a trial has chosen: first the quality, then the frame rate.
local function stepBack()
    if SystemSettingsManager.IsPerformanceByTrial() then
        rest(performance)
        SystemSettingsManager.ShowPerformance(middle)
    elseif isFrameRateByTrial() then
        rest(frameRate)
        store.DeleteKey(frameRate, false)
        engine.SetFrameLimit(usual)
    end
end

local function watchOn()
    while SystemSettingsManager.IsPerformanceByTrial() or isFrameRateByTrial() do
        local limit, level = engine.FrameLimit(), Core.Quality.Level()
        local isTooSlow = watch(watchedSeconds) < tooFew * limit
        local isSame = engine.FrameLimit() == limit and Core.Quality.Level() == level
        if isTooSlow and isSame then stepBack() end
    end
end

local function stop()
    Core.TimeMgr.Instance:RmvTimeInterval(timer)
    if trial then coroutine.close(trial) end
    trial = nil
end

local function continue()
    local isFine, fault = coroutine.resume(trial)
    if coroutine.status(trial) == "dead" then stop() end
    if not isFine then error(fault) end
end

-- With the fixed clock all frames last the same, and a processor that also draws has enough to do.
local function canTry() return not engine.HasFixedClock() and Core.Quality.Recommended() > 0 end

Core.EventConnLua.Instance:RegistEvent(GAME_STATE_CHANGED, "Performance", function(packet)
    stop()
    if packet:GetInt(0) ~= inGame or not canTry() then return end
    trial = coroutine.create(function()
        tryFrameRate()
        tryQuality()
        watchOn()
    end)
    Core.TimeMgr.Instance:AddTimeInterval(timer, Core.TimerStruct(-1, true, continue, -1))
end)
