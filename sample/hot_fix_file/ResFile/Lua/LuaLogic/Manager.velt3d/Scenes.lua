-- What happens in single scenes, beside what all of them have in common.
local maps = require("LuaLogic/Data/Maps")

-- By scene: a table with OnFunc(scene), called when the player has arrived, and Dispose(), called when
-- the way leads on. Most scenes need none.
SceneExtensions = {}

function DoInstanceExt(scene) return SceneExtensions[scene] end

MapMediator = {}

-- Scenes that lie between two others and are only passed through.
function MapMediator.IsMediationMap(scene) return maps[scene] ~= nil and maps[scene].isPassage == true end
-- Asked in a small first package. Without the scene's files the player is sent to the first map.
function MapMediator.CheckExistSceneRes(scene)
    if not maps[scene] then return false end
    if Downloads.HasScene(scene) then return true end
    -- A little later, or the loading window of the first map covers the notice.
    local text = LanguageMnager.Format(95810, maps[scene].name)
    Core.NotifyMgr.Instance:AddNotifyDelay(5, Core.NotifyType.Function, {text})
    return false
end

-- Walks to a cell of this map, in place of all that the hero was about to do.
function MapMediator.WalkTo(x, y)
    TaskMediator.StopFollowing()
    local goal = Core.ClientAndServerCoordinateConverter.ServerToClient(Core.Vector2(x, y))
    Core.TargetJudgeTool.Instance:ClickPointFollowPath(goal)
end

-- The client keeps what it is told here, for all who look for a way from map to map.
for scene, map in pairs(maps) do
    for _, portal in ipairs(map.portals) do
        Core.InitSet.setMapPortal(portal.id, scene, portal.to, portal[1], portal[2], portal.at[1], portal.at[2],
            maps[portal.to].name, 0)
    end
end

-- The client says that the player's level is too low for a portal; this says which one it takes.
local EVENT_SEND_CHANGE_SCENE_MESSAGE_RESPONSE, tooLow = 9005, 22
Core.EventConnLua.Instance:RegistEvent(EVENT_SEND_CHANGE_SCENE_MESSAGE_RESPONSE, "Scenes", function(packet)
    local hero, here = Core.GhostMgr.Instance.Player, maps[Core.GameSceneManager.Instance.SceneId]
    if packet:GetInt(0) ~= tooLow or not hero or not here then return end
    local cell, nearest, least = Core.ClientAndServerCoordinateConverter.ClientToServer(hero.transform.position), nil, math.huge
    for _, portal in ipairs(here.portals) do
        local distance = (portal[1] - cell.x) ^ 2 + (portal[2] - cell.y) ^ 2
        if distance < least then nearest, least = portal, distance end
    end
    if nearest then TellPlayer(84073, maps[nearest.to].level) end
end)
