-- Twenty laps on the fixed clock, for the memory. The driver that does nothing leaks some kilobytes in
-- each frame, so this runs on the real one, which draws a frame every two seconds.
local laps = include("laps.lua")
laps.prepare()
for lap = 1, 20 do
    laps.ride(function() shot("ride") end)
    laps.report("lap " .. lap, "ResidentMegabytes()")
end
