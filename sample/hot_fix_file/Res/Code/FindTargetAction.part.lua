-- The command that walks to a cell of any map, or to the nearest actor of a static id.
local FindTarget = class("Hotfix.FindTargetAction", Journey)

local byPosition = 0
local pool = DataPacketPool

function FindTarget:Begin(packet)
    if pool.GetInt(packet, 0) == byPosition then
        self.place = {scene = pool.GetInt(packet, 1), x = pool.GetFloat(packet, 3), y = pool.GetFloat(packet, 4)}
        self.reach = pool.GetInt(packet, 5) > 0 and self.talkingDistance or 0.5  -- somebody stands there
        return
    end
    local hasKind = pool.GetBool(packet, 1)
    self.kind = hasKind and pool.GetInt(packet, 3) or GhostType.GHOST_TYPE_MONSTER
    self.sid = pool.GetInt(packet, hasKind and 4 or 3)
    self.reach = self.kind == GhostType.GHOST_TYPE_NPC and self.talkingDistance or self.fightingDistance
end

-- Of several with one static id, such as plants, the player means the one that was tapped. It is remembered,
-- since an enemy nearby soon becomes the shown target.
function FindTarget:Tapped(player)
    if not self.tapped then
        local object = player:getCacheTarget()
        local ghost = object and object:Get("Ghost")
        self.tapped = ghost and ghost.GhostType == self.kind and ghost:GetStaticID() == self.sid and ghost
    end
    return self.tapped and not self.tapped:IsNull() and self.tapped or nil
end

function FindTarget:Step(player)
    local battle = AutoBattleMgr.Instance
    if battle.AutoBattleState then battle:ChangeAutoBattleManualState(true) end  -- it waits meanwhile
    local hasArrived
    if self.place then
        hasArrived = self:WalkTo(player, self.place, self.reach)
    else
        hasArrived = self:WalkToGhost(player, self.kind, self.sid, self.reach, self:Tapped(player))
    end
    if hasArrived then self:Finish() end
end
