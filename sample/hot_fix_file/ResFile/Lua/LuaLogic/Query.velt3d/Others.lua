-- What the hot-update module's actors ask of the game's tables.
local Query = require("LuaLogic/Manager/other_data/Query")
local actors = require("LuaLogic/Data/Actors")
local items = require("LuaLogic/Data/Items")
local maps = require("LuaLogic/Data/Maps")
local skills = require("LuaLogic/Data/Skills")

local define, column = Query.define, Query.column

-- Whether it is a plant, and what it says to passers-by.
define("onGetNPCBehaviourData", "int -> bool string", function(id)
    local person = actors.people[id]
    if not person then return nil end
    local isPlant = person.gatherSeconds ~= nil
    return isPlant, isPlant and "" or person.says
end)
-- A monster's `cries` are lines with "|" between them, by the number of the occasion.
define("onGetRandomMsgData", "int int -> string", function(id, occasion)
    local cries = actors.monsters[id] and actors.monsters[id].cries
    return cries and cries[occasion]
end)
define("onGetItemGlowColor", "int -> float float float", function(id)
    local color = ColorManager.GetQualityColor(items[id] and items[id].quality or 0)
    return color.r, color.g, color.b
end)
-- Why the server has just refused a drop.
Query.value("IsFetchOutOfReach", "bool", function() return Drops.refusal == Drops.outOfReach end)
define("OnDropOutOfReach", "-> ", function() TellError(Drops.outOfReach) end)
column("onGetSkillShotSpeed", "float", skills, "flightSpeed")
column("onGetSkillGroundEffect", "string", skills, "ground")
-- A map's `leaps` are {x, y, height, seconds}.
define("onGetLeapData", "int -> float float float float", function(id)
    local map = maps[Core.GameSceneManager.Instance.SceneId]
    if map and map.leaps and map.leaps[id] then return table.unpack(map.leaps[id]) end
end)
