-- Queries for where people and monsters are found, and for the way there. Places are cells.
local Query = require("LuaLogic/Manager/other_data/Query")
local maps = require("LuaLogic/Data/Maps")

local define = Query.define

local function currentScene() return Core.GameSceneManager.Instance.SceneId end

-- Returns the scenes from the player's outwards, and for each the portal of the player's scene that
-- leads towards it.
local function scenesByDistance()
    local scenes, firstPortal = {maps[currentScene()] and currentScene()}, {[currentScene()] = false}
    for _, scene in ipairs(scenes) do
        for _, portal in ipairs(maps[scene].portals) do
            if firstPortal[portal.to] == nil then
                firstPortal[portal.to] = firstPortal[scene] or portal
                scenes[#scenes + 1] = portal.to
            end
        end
    end
    return scenes, firstPortal
end

-- Returns the cell of a person ("npcs") or of a monster's spot in one scene.
local function cellOf(scene, id, kind)
    local map = maps[scene]
    if not map then return nil end
    for _, person in ipairs(kind == "npcs" and map.people or {}) do
        if person[1] == id then return person[2], person[3] end
    end
    for _, spot in ipairs(kind == "monsters" and map.spots or {}) do
        if spot.monster == id then return table.unpack(spot.at[1]) end
    end
end

local function nearestSceneOf(id, kind)
    for _, scene in ipairs((scenesByDistance())) do
        if cellOf(scene, id, kind) then return scene end
    end
end

-- ---- for flights ----

define("getProp_GhostMapID", "string int string -> int", function(_, id, kind) return nearestSceneOf(id, kind) end)
define("getProp_Ghostpos", "string int int string int -> int int", function(_, scene, id, kind)
    local x, y = cellOf(scene, id, kind)
    if x then return x, kind == "npcs" and y + 6 or y end  -- in front of a person
end)
define("check_monsterinmap", "string int int string -> int", function(_, scene, id, kind)
    return cellOf(scene, id, kind) and 1 or 0
end)

-- The strongest monster that the player's level allows.
Query.value("onGetAllGuaJIMapInfo", "int", function()
    local best
    for _, scene in ipairs((scenesByDistance())) do
        for _, spot in ipairs(maps[scene].spots) do
            local suits = #spot.at > 1 and spot.level[1] <= PlayerMediator.state.level
            if suits and (not best or spot.level[1] > best.level[1]) then best = spot end
        end
    end
    return best and best.monster
end)

-- ---- for the commands of the hot-update module: each gives a scene and a cell ----

define("GetGhostHome", "int int -> int int int", function(ghostType, id)
    local kind = ghostType == Core.GhostType.GHOST_TYPE_NPC and "npcs" or "monsters"
    local scene = nearestSceneOf(id, kind)
    return scene, cellOf(scene, id, kind)
end)
define("GetArrivalPlace", "int -> int int int", function(scene)
    if maps[scene] then return scene, maps[scene].arrival[1], maps[scene].arrival[2] end
end)
define("GetPortalTowards", "int -> int int int", function(scene)
    local _, firstPortal = scenesByDistance()
    local portal = firstPortal[scene]
    if portal then return currentScene(), portal[1], portal[2] end
end)
-- A monster in sight; else the places of the quest's monster, or of the nearest spot, in turn.
define("GetHuntingPlace", "int -> int int int", function(turn)
    local cellAt = Core.ClientAndServerCoordinateConverter.ClientToServer
    local prey = FindTargetExt.BestInSight()
    if prey then
        local cell = cellAt(prey.transform.position)
        return currentScene(), math.floor(cell.x), math.floor(cell.y)
    end
    local hero = Core.GhostMgr.Instance.Player
    if not hero then return end
    local here, chosen, least = cellAt(hero.transform.position), nil, math.huge
    for _, spot in ipairs(maps[currentScene()] and maps[currentScene()].spots or {}) do
        local x, y = table.unpack(spot.at[1])
        local away = spot.monster == FindTargetExt.wanted and -1 or (x - here.x) ^ 2 + (y - here.y) ^ 2
        if away < least then chosen, least = spot, away end
    end
    if chosen then return currentScene(), table.unpack(chosen.at[turn % #chosen.at + 1]) end
end)
-- The player has tapped the ground there.
define("OnGroundOutOfReach", "-> ", function() TellPlayer(95622) end)
define("OnJourneyFailed", "-> ", function()
    TellPlayer(95622)
    TaskMediator.SetDoingQuestLine(0)
end)
