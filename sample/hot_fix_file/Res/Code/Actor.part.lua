-- What all kinds of actors of this module share. `self.ghost` is the client's side of the actor.
Actor = class("Hotfix.Actor")

-- Runs a data query with int arguments, and returns its answer or nil.
function Ask(query, ...)
    local arguments = GameDataLoad.Data
    for i = 1, select("#", ...) do arguments:SetInt((select(i, ...))) end
    return GameDataLoad.Instance:GetDataForLua(query)
end

-- The point in three cells of a packet.
function PointIn(packet, cell)
    local float = DataPacketPool.GetFloat
    return Vector3(float(packet, cell), float(packet, cell + 1), float(packet, cell + 2))
end

-- The module's side of an actor's component, or nil. `own` has those of this load by their actors; after a reload the
-- client still calls the facades of the first one, also for actors that came later.
function PartOf(ghost, own, name)
    if not ghost or own[ghost] then return ghost and own[ghost] end
    local component = ghost:GetCompByStr(name)
    local part = component and component.ILInstance
    return part and rawget(part, "actor") and part or nil  -- without an actor it has been let go
end

function Actor:SetGhostBase(ghost, initialize, destroyWithTime, onDestroy)
    self.ghost, self.object, self.place = ghost, ghost.gameObject, ghost.transform
    self.baseInitialize, self.baseDestroyWithTime, self.baseOnDestroy = initialize, destroyWithTime, onDestroy
end

-- A kind names its `kind`, and reads its own cells of the creation packet in `Setup`.
function Actor:Initialize(packet)
    self.ghost:ResetGhostType(self.kind)
    self.baseInitialize(packet)
    self:Setup(packet)
    DataPacketPool.destroyDataPacket(packet)
end

function Actor:Setup(packet) end

-- Calls back after some seconds of game time, unless the actor has been removed by then.
function Actor:After(seconds, callback)
    self.object:EX_StartDelayAction(seconds, function()
        if not self.isRemoved then callback(self) end
    end)
end

function Actor:DistanceToPlayer()
    if not PlayerDeriveFacade.GetGhostExistState() then return math.huge end
    return PlayerDeriveFacade.DistanceWithPos(self.place.position, true)
end

function Actor:BeforeDispose(seconds)
    self.isRemoved = true
    self.baseDestroyWithTime(seconds)
end

function Actor:Dispose() self.isRemoved = true end
function Actor:Destroy() self.baseOnDestroy() end

-- An actor that has no name plate and cannot be tapped.
Unnamed = class("Hotfix.UnnamedActor", Actor)

function Unnamed:AddHeadTitle(base) return false end
function Unnamed:IgnoreClick(base) return true end
