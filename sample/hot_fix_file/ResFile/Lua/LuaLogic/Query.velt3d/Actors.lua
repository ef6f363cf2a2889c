-- Queries for monsters, NPCs, players and mounts.
local Query = require("LuaLogic/Manager/other_data/Query")
local actors = require("LuaLogic/Data/Actors")

local define, column, value = Query.define, Query.column, Query.value

local monsters, people, players = actors.monsters, actors.people, actors.players

define("onGetMonsterAnimData", "int int -> int int string int", function(id)
    local monster = monsters[id]
    if not monster then return nil end
    local kind = monster.isBoss and Core.MonsterType.mtype_fuben_boss or Core.MonsterType.mtype_out_xiaoguai
    return 0, monster.level, monster.model, kind
end)
define("GetModelLoadConfig", "int -> float int float int float int bool", function(id)
    local monster = monsters[id]
    if not monster then return nil end
    return monster.radius, 0, monster.turnSpeed, 0, monster.shadow, 0, true
end)
define("onGetMonsterNameData", "whole -> string", function(id) return monsters[id] and monsters[id].name end)
define("onGetMonsterSpecDeathAnim", "int -> int string", function(id)
    local last = monsters[id] and monsters[id].lastMove
    if last then return last.chance, last.clip end
end)
column("onGetMonsterBornEffect", "string", monsters, "birth")
define("GetMonsterSound", "int string -> string", function(id, moment)
    return monsters[id] and monsters[id].sounds[moment]
end)
define("onGetCorpseDissolveData", "int -> int", function(id) return monsters[id] and 1 end)
define("onGetSelectData", "int -> int", function(id) return monsters[id] and monsters[id].isStone and 1 or 0 end)
define("onGetNPCData", "int -> string string", function(id)
    if people[id] then return people[id].name, people[id].title end
end)

define("onGetPlayerRadiusAndHeightData", "int -> float float", function(calling)
    local player = players[calling] or players[1]
    return player.radius, player.height
end)
define("onGetPlayerDeathSoundData", "int -> int", function(calling)
    return (players[calling] or players[1]).deathSound
end)
define("onGetModelInitID", "int -> int int int", function(calling)
    local player = players[calling]
    if player then return player.body, player.left or 0, player.right end
end)
column("onGetPlayerCreateShowPropData", "string", players, "bars")
define("onGetModelValidTransitions", "int int -> string", function() return "" end)
value("CheckCanSetWorldCameraState", "bool", function() return true end)

-- Mounts, by their models.
local mounts = actors.mounts
define("GetHorseModelPath", "whole -> string", function(id) return mounts[id] and mounts[id].model end)
define("GetHorseModelRideScale", "whole -> float", function(id) return mounts[id] and mounts[id].scale end)
define("GetHorseRideAnim", "whole -> int int", function(id)
    if mounts[id] then return mounts[id].idle, mounts[id].run end
end)
define("GetHorseRideJump", "whole -> int", function(id) return mounts[id] and mounts[id].jump end)
define("GetVipFly", "whole -> int", function(level) return level >= 3 and 1 or 0 end)
