-- Where the auto battle goes when no monster is in sight: to the hunting spots of the map, one after
-- the other.
local Facade = class("Hotfix.SceneTargetFacade")

local idleSeconds = 2
local isOnItsWay, visits, nextCheck = false, 0, 0

-- A new scene: it begins with the nearest spot again.
function Facade.ResetSceneTargetInfo(player)
    Facade.ResetSceneTargetPos(player)
    visits = 0
end

function Facade.ResetSceneTargetPos(player) isOnItsWay = false end

-- True when a new target should interrupt the walk. A command's walk is the command's own business.
function Facade.CheckSceneTarget(player)
    local wasOnItsWay = isOnItsWay and not ActionFacade.Super_CheckMatchActionOnAct(ActionKey.HandleQuest)
    isOnItsWay = false
    return wasOnItsWay
end

function Facade.DectectTargetInfo(player)
    if player.m_Target or player:HasPathPoint() or FetchItemManager.Instance.CurInFetchMode then return end
    if HandleQuestMgr.Instance.NeedCheckQuest then return end
    local spot = AskPlace("GetHuntingPlace", visits)
    if not spot then return end
    isOnItsWay, visits = true, visits + 1
    ActionFacade.FindTarget(spot.x, spot.y, true)
end

function UpdateSceneTarget()
    if os.clock() < nextCheck then return end
    nextCheck = os.clock() + idleSeconds
    local player = AutoBattleMgr.Instance.CanAutoOperation and ReadyPlayer()
    if player then Facade.DectectTargetInfo(player) end
end
