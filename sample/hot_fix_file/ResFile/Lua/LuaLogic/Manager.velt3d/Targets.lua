-- Whom the player may want to fight next.
local monster = 502  -- of GhostType

local near = {}  -- the monsters in view, in the order of their coming
local last = 0   -- the place of the last choice

ListenTo("onGhostAppear", function(ghost)
    if ghost.GhostType == monster then near[#near + 1] = ghost end
end)
ListenTo("onGhostRemove", function(ghost)
    for i = #near, 1, -1 do
        if near[i] == ghost then table.remove(near, i) end
    end
end)

FindTargetExt = {}

function FindTargetExt.AutoNearestGhost()
    local GhostMgr = Core.GhostMgr
    local player = GhostMgr.Instance:GetGhostByID(GhostMgr.PlayerEid)
    if not player then return nil end
    local here, nearest, least = player.transform.position, nil, math.huge
    for _, ghost in ipairs(near) do
        local distance = Core.Vector3.Distance(here, ghost.transform.position)
        if distance < least then nearest, least = ghost, distance end
    end
    return nearest
end

-- The one after the last choice, and round again.
function FindTargetExt.TabSelectGhostFunc()
    if #near == 0 then return nil end
    last = last % #near + 1
    return near[last]
end
