-- On the real clock: from the frame that handles the server's enter message to the last load flag,
-- and to the HUD.
local player = include("../../tests/play/lib/player.lua")
player.waitForTitle()
lua([[ListenTo("onGameMapChanged", function() loadBegan = Core.Stopwatch.Now() end)]])

local function since() return lua("return Core.Stopwatch.Now() - loadBegan") end
local function measure()
    waitfor(function() return lua("return loadBegan and Core.GameMapManager.GetLoadMapCurStep() == 13") end, 20)
    local flags = since()
    waitfor(function() return player.isInGame() and player.isShown("InGameUI") end, 20)
    local hud = since()
    lua("loadBegan = nil")
    return flags, hud
end

-- The device's frame rate, as the characters take it that have none of their own.
local function setFrameRate(rate)
    lua(("Core.SystemSetting.SetInt(117, %d, false) Core.Engine.SetFrameLimit(%d)"):format(rate, rate))
end

setFrameRate(60)
player.openLogin()
player.logIn()
player.create()
local flags, hud = measure()
log("first flags = " .. flags)
log("first hud = " .. hud)

for _, rate in ipairs {60, 30} do
    setFrameRate(rate)
    local slowestFlags, slowestHud = 0, 0
    for _, scene in ipairs {1002, 1003, 1004, 1001} do
        wait(1)
        server("goto " .. scene)
        flags, hud = measure()
        slowestFlags, slowestHud = math.max(slowestFlags, flags), math.max(slowestHud, hud)
    end
    log(("%d flags = %s"):format(rate, slowestFlags))
    log(("%d hud = %s"):format(rate, slowestHud))
end
