-- Where the auto battle goes when no monster is within its range: to one in sight, or else to the
-- hunting spots of the map, one after the other.
local Facade = class("Hotfix.SceneTargetFacade")

local idleSeconds = 1
local isOnItsWay, visits, nextCheck = false, 0, 0

-- A new scene: it begins with the nearest spot again.
function Facade.ResetSceneTargetInfo(player)
    Facade.ResetSceneTargetPos(player)
    visits = 0
end

function Facade.ResetSceneTargetPos(player) isOnItsWay = false end

-- Asked when the target changes. True makes the client end the walk, and all commands with it; so a
-- quest's command is spared, and only the walk ends.
function Facade.CheckSceneTarget(player)
    local wasOnItsWay = isOnItsWay
    isOnItsWay = false
    if not ActionFacade.Super_CheckMatchActionOnAct(ActionKey.HandleQuest) then return wasOnItsWay end
    if wasOnItsWay then
        PlayerDeriveFacade.BeginOrder()  -- also when the path is still being searched
        player:ClearFollowPath()
    end
    return false
end

function Facade.DectectTargetInfo(player)
    if player.m_Target or player:HasPathPoint() or not AutoBattleMgr.Instance:CanHandleAutoBattle() then return end
    local spot = AskPlace("GetHuntingPlace", visits)
    if not spot then return end
    isOnItsWay, visits = true, visits + 1
    ActionFacade.FindTarget(spot.x, spot.y, true)
end

-- An enemy behind an invisible wall, say, would hold up the auto battle for ever.
local stuckSeconds, lastPlace = 0, nil
local function LeaveEnemyOutOfReach(player)
    local place = player.transform.position
    local isChasing = player.m_Target and CombatFacade.GetPreUseSkill(player.m_combatSystem) > 0
    local isStunned = player:GetEntityPropByName("EntityProp.attr_behaviorforbid_data") ~= 0
    local isStuck = isChasing and not isStunned and lastPlace and Vector3.Distance(place, lastPlace) < 0.25
    stuckSeconds, lastPlace = isStuck and stuckSeconds + idleSeconds or 0, place
    if stuckSeconds < 3 then return end
    stuckSeconds = 0
    Ask("OnEnemyOutOfReach", player.m_Target.EID)
end

function UpdateSceneTarget()
    if os.clock() < nextCheck then return end
    nextCheck = os.clock() + idleSeconds
    local player = AutoBattleMgr.Instance.CanAutoOperation and ReadyPlayer()
    if not player then return end
    LeaveEnemyOutOfReach(player)
    -- By its handle, as the client calls the others: after a reload they still share what they know.
    ILMethodHelper.GetILStaticMethod("Hotfix.SceneTargetFacade", "DectectTargetInfo", 1):Run(player)
end
