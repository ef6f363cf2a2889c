-- Twenty laps on the fixed clock, for the memory. The driver that does nothing leaks some kilobytes in
-- each frame, so this runs on the real one, which draws a frame every two seconds. At the lowest quality:
-- at others the ground's baked pictures, of 3 MB each, still grow in number after twenty laps.
local laps = include("laps.lua")
laps.prepare(1)

-- Single laps differ by 2 %, since the ground is not baked in the same order.
local function meanOfTen()
    local sum = 0
    for _ = 1, 10 do
        laps.ride(function() shot("ride") end)
        sum = sum + lua("return Core.FrameMeter.UsedMegabytes()")
    end
    return sum / 10
end

log("ten laps = " .. meanOfTen())
log("ten more = " .. meanOfTen())
