-- Mounted laps across the first map and back, for the benchmark "streaming".
local player = include("../../tests/play/lib/player.lua")
local walker = include("../../tests/play/lib/walker.lua")

local laps = {}

function laps.prepare(quality)
    player.openLogin()
    -- Before the map loads, which is when the shaders for this quality are compiled.
    lua(("Core.SystemSetting.SetSystemPerformance(%d)"):format(quality))
    player.logIn()
    player.create()
    walker.waitForScene(1001)
    server("remove monsters")
    server("ride me on")
    walker.put("hilltop")
    assert(walker.where().isRiding)
end

-- Calls `meanwhile`, if there is one, every two seconds.
function laps.ride(meanwhile)
    for _, mark in ipairs({"stones", "hilltop"}) do
        local goal = walker.mark(mark)
        walker.setOut(goal)
        repeat
            wait(2)
            if meanwhile then meanwhile() end
        until not walker.where().isMoving
        walker.waitAt(goal, 1)
    end
end

-- Prints a figure: `call` is one of FrameMeter's, as in "Mean('main')".
function laps.report(name, call) log(name .. " = " .. lua("return Core.FrameMeter." .. call)) end

return laps
