-- 200 players and 100 monsters in sight, at the middle quality.
local battle = include("battle.lua")
battle.run(3, 200, 100, 20)
battle.report("mean", "Mean('main')")
battle.report("slow", "Percentile('main', 99)")
battle.report("calls", "Percentile('calls', 100)")
battle.report("triangles", "Mean('triangles')")
battle.report("resident", "ResidentMegabytes()")
shot("crowd")
