-- Ten laps on the fixed clock, for the memory.
local laps = include("laps.lua")
laps.prepare()
for lap = 1, 10 do
    lua("Core.FrameMeter.Start()")  -- has every frame drawn
    laps.ride()
    laps.report("lap " .. lap, "ResidentMegabytes()")
end
