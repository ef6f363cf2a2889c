-- Path requests between random walkable points of the first map; see PathRace.cpp.
include("../../tests/play/lib/player.lua").enterGame()
local times = lua("return Core.PathRace.Run('ResFile/Scenes/1001/AStar', 1000)")
log("requests = " .. times[1])
log("detour = " .. times[2])
