-- Leaps: an actor crouches, flies in an arc to a cell, and cannot move meanwhile.
local Facade = class("Hotfix.GhostLeapFacade")

local TAKE_OFF_SECONDS = 0.2  -- for a clip that does not tell the moment

local leaps = setmetatable({}, {__mode = "k"})  -- by their actors

-- (x, y) is a server cell, `height` that of the arc.
function Facade.CustomLeap(ghost, x, y, height, seconds, onLanded)
    if not ghost then return end
    Facade.CheckRandomState(ghost)
    local goal = ClientAndServerCoordinateConverter.ServerToClient(Vector2(x, y))
    local leap = {goal = goal, height = height, seconds = seconds, onLanded = onLanded}
    leaps[ghost] = leap
    ghost:LookAtTarget(Vector3(goal.x, ghost.transform.position.y, goal.z))
    ghost:SetGhostState(GhostStateType.Jumping, true)
    ghost.gameObject:EX_StartDelayAction(TAKE_OFF_SECONDS, function()
        if leaps[ghost] == leap then Facade.GhostLeapStart(ghost) end
    end)
end

-- One of the leaps that the game's tables list for the current map.
function Facade.GhostLeap(ghost, id, onLanded)
    local leap = Ask("onGetLeapData", id)
    if not leap then return onLanded and onLanded() end
    Facade.CustomLeap(ghost, leap:GetFloat(0), leap:GetFloat(1), leap:GetFloat(2), leap:GetFloat(3), onLanded)
end

-- The feet leave the ground.
function Facade.GhostLeapStart(ghost)
    local leap = ghost and leaps[ghost]
    if not leap or leap.flight then return end
    leap.flight = Tween.Jump(ghost.transform, "position", leap.goal, leap.height, 1, leap.seconds)
    leap.flight:OnComplete(function()
        leaps[ghost] = nil
        ghost:SetGhostState(GhostStateType.Jumping, false)
        if leap.onLanded then leap.onLanded() end
    end)
end

-- The client ends a leap by this name.
function Facade.CheckRandomState(ghost)
    local leap = ghost and leaps[ghost]
    if not leap then return end
    leaps[ghost] = nil
    if leap.flight then leap.flight:Kill(false) end
    ghost:SetGhostState(GhostStateType.Jumping, false)
end
