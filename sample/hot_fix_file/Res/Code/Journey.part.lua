-- What the commands of the module have in common: they take a step a few times a second, most of
-- them on the way somewhere, and they give way to the player's own input.

local EVENT_CLOSE_FLY_ICON = 9013  -- comes with every tap, skill and push of the stick
local stepSeconds = 0.2
local retrySeconds = 0.6
local mostRetries = 12
local ridingDistance = 25  -- longer ways are ridden

-- A place is {scene, x, y} in cells.
function AskPlace(name, ...)
    local answer = Ask(name, ...)
    return answer and {scene = answer:GetInt(0), x = answer:GetInt(1), y = answer:GetInt(2)}
end

function PlaceOf(ghost)
    local cell = ClientAndServerCoordinateConverter.ClientToServer(ghost.transform.position)
    return {scene = GameSceneManager.Instance.SceneId, x = cell.x, y = cell.y}
end

-- In world units, on the ground plane.
function DistanceBetween(a, b) return math.sqrt((a.x - b.x) ^ 2 + (a.y - b.y) ^ 2) / 4 end

-- Returns the nearest living actor of a kind and a static id, and its distance.
function NearestGhost(player, kind, sid)
    local here, nearest, least = player.transform.position, nil, math.huge
    for _, ghost in ipairs(GhostMgr.Instance:GetGhostsByType(kind) or {}) do
        if ghost:GetStaticID() == sid and not ghost:isDie() then
            local distance = Vector3.Distance(here, ghost.transform.position)
            if distance < least then nearest, least = ghost, distance end
        end
    end
    return nearest, least
end

-- Returns the player's actor while it is in the world and free to walk.
function ReadyPlayer()
    local player = GhostMgr.Instance.PlayerDerive
    local isInGame = GameStateMgr.getStateInt() == 4 and GameMapManager.Instance.mLoadMapFinish
    return player and isInGame and not player:isDie() and player:CheckGhostCanMove() and player or nil
end

Journey = class("Hotfix.Journey", "ILActionDerive")

-- A class that derives from this one has `Begin(packet)` and `Step(player)`. No step runs inside
-- `Execute`, so a command that its successor queues again cannot recurse.
function Journey:Execute()
    self.nextStep, self.nextWalk, self.retries = 0, 0, 0
    self.onInput = self.onInput or function() ActionFacade.Super_StopCmd(true) end
    EventConnLua.Instance:RegistEvent(EVENT_CLOSE_FLY_ICON, "Hotfix.Journey", self.onInput)
    self:Begin(self.ActionDPIdx)
end

function Journey:Update()
    if os.clock() < self.nextStep or self:getState() ~= ActionState.OnAction then return end
    self.nextStep = os.clock() + stepSeconds
    local player = ReadyPlayer()
    if player then self:Step(player) end
end

function Journey:Dispose()
    EventConnLua.Instance:RemoveEvent(EVENT_CLOSE_FLY_ICON, "Hotfix.Journey", self.onInput)
end

function Journey:Finish() self:setState(ActionState.Compelte) end

-- The commands behind this one count on its arrival, so they end too.
function Journey:GiveUp()
    Ask("OnJourneyFailed")
    ActionFacade.Super_StopCmd(true)
end

function Journey:Halt(player)
    self.goal, self.retries = nil, 0
    MovementFacade.ClearFollowPath(-1)
end

-- One step towards a place, through portals if need be. Returns true within `reach` units of it.
function Journey:WalkTo(player, place, reach)
    local here = PlaceOf(player)
    if place.scene ~= here.scene then
        place, reach = AskPlace("GetPortalTowards", place.scene), -1
        if not place then return self:GiveUp() end
    end
    local distance = DistanceBetween(here, place)
    if distance <= reach then
        if self.goal then self:Halt(player) end
        return true
    end

    local isNewGoal = not self.goal or self.goal.scene ~= place.scene or DistanceBetween(self.goal, place) > 2
    if isNewGoal then
        self.retries = 0
        if distance > ridingDistance and not player.m_TransformModel then player:SendOnHorseReq() end
    elseif player:HasPathPoint() or os.clock() < self.nextWalk then
        return false
    else
        self.retries = self.retries + 1
        if self.retries > mostRetries then return self:GiveUp() end
        -- A portal takes only those who walk into it: step off one that has not reacted.
        if reach < 0 and distance < 1 and self.retries % 4 == 0 then
            local aside = AskPlace("GetArrivalPlace", here.scene)
            self.nextStep = os.clock() + 1
            player:ClearFollowPath()
            self.goal = aside
            return ActionFacade.FindTarget(aside.x, aside.y, true)
        end
    end
    self.goal, self.nextWalk = place, os.clock() + retrySeconds
    ActionFacade.FindTarget(place.x, place.y, true)
    return false
end

-- The same towards the nearest actor of a kind and a static id, or its home while none is in sight.
-- Returns true on arrival, and the actor if there is one.
function Journey:WalkToGhost(player, kind, sid, reach, ghost)
    ghost = ghost or NearestGhost(player, kind, sid)
    local place = ghost and PlaceOf(ghost) or AskPlace("GetGhostHome", kind, sid)
    if not place then return self:GiveUp() end
    return self:WalkTo(player, place, ghost and reach or 2), ghost
end

-- How near the player walks up to a person, and to a monster before the fight begins.
Journey.talkingDistance, Journey.fightingDistance = 2.5, 8
