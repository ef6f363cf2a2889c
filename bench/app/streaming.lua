-- One lap on the real clock, for the frames' times.
local laps = include("laps.lua")
laps.prepare(3)
lua("Core.FrameMeter.Start()")
laps.ride()
laps.report("longest", "Percentile('main', 100)")
laps.report("wall", "Percentile('wall', 100)")
laps.report("mean", "Mean('main')")
