-- Mounted laps across the first map and back, for the benchmark "streaming".
local player = include("../../tests/play/lib/player.lua")
local walker = include("../../tests/play/lib/walker.lua")

local laps = {}

function laps.prepare()
    player.openLogin()
    -- Before the map loads, which is when the shaders for this quality are compiled.
    lua("Core.SystemSetting.SetSystemPerformance(3)")
    player.logIn()
    player.create()
    walker.waitForScene(1001)
    server("remove monsters")
    server("ride me on")
    walker.put("hilltop")
    assert(walker.where().isRiding)
end

function laps.ride()
    for _, mark in ipairs({"stones", "hilltop"}) do walker.walkTo(walker.mark(mark), 90) end
end

-- Prints a figure: `call` is one of FrameMeter's, as in "Mean('main')".
function laps.report(name, call) log(name .. " = " .. lua("return Core.FrameMeter." .. call)) end

return laps
