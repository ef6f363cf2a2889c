-- The hero with the usual 20 players and 20 monsters, at the lowest quality and at the middle one.
local battle = include("battle.lua")
battle.run(1, 20, 20, 10)
battle.report("mean", "Mean('wall')")
battle.report("late", "PercentAbove('wall', 1000 / 30)")
battle.report("processor", "Mean('process')")
battle.report("main", "Mean('main')")
battle.report("triangles", "Mean('triangles')")
shot("software")

battle.measure(3, 10)
battle.report("middle processor", "Mean('process')")
shot("software-middle")
