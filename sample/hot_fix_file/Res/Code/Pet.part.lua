-- Pets and summons. The server walks them; the game's scripts create them, with the path of the
-- model in cell 9 of the packet and, for a summon, its owner's entity id in cell 10.
local Pet = class("Hotfix.GhostPet", Unnamed)
Pet.kind = GhostType.GHOST_TYPE_PET

local function propertyId(name) return FuncIDMgr.Instance:GetFuncID("EntityProp." .. name) end

function Pet:Setup(packet)
    self.ghost.mCanMovePos = true
    self.ghost:AddSeekerTarget()
    local path = DataPacketPool.GetString(packet, 9)
    -- The last map may have the model as scenery, and is unloaded after the pet has come.
    ResLoadDataManager.Instance:SetDontUnload(path .. ".velt3d", true)
    ResourceManager.Instance:StepLoadBundle(path, function(source)
        if source and not self.isRemoved then self:Wear(source) end
    end, 0, true, true)
end

function Pet:Wear(source)
    local model = SceneObject.Instantiate(source, self.place)
    model.transform:SetSiblingIndex(0)
    self.object:GetOrAddComponent("CastSimpleShadow"):InitShadow(self.ghost.EID)
    self.ghost:OnModelLoaded(model)
end

-- It is called in every frame: a method that is missing would be looked for as often.
function Pet:playAction(action, base) base(action) end

-- The player whose property names this pet; nil while there is none in sight.
function Pet:Owner()
    local petEid, eid = propertyId("attr_pet_eid"), self.ghost.EID
    local function owns(player) return player and not player:IsNull() and player:GetEntityProp(petEid) == eid end
    if owns(self.owner) then return self.owner end
    self.owner = nil
    GhostMgr.Instance:ForeachGhostWithType(GhostType.GHOST_TYPE_PLAYER, function(player)
        if owns(player) then self.owner = player end
    end)
    return self.owner
end

local PetFacade = class("Hotfix.GhostPetFacade")

function PetFacade.GetPetOwnerEid(pet)
    local owner = pet.Owner and pet:Owner()
    return owner and owner.EID or 0
end

-- It strikes as fast as its owner.
function PetFacade.RefreshPetAtkSpeed(pet)
    local owner, speed = pet.Owner and pet:Owner(), propertyId("attr_attack_speed")
    if owner then pet.ghost:SetEntityProp(speed, owner:GetEntityProp(speed)) end
end

-- ---- summons: one for each owner, which goes with it ----

local Summon = class("Hotfix.GhostSummon", Pet)
Summon.kind = GhostType.GHOST_TYPE_SUMMON

local Summons = class("Hotfix.SummonMgrFacade")

function Summon:Setup(packet)
    Pet.Setup(self, packet)
    local ownerEid = DataPacketPool.GetInt(packet, 10)
    Summons.DelSummonById(ownerEid)
    self.ownerEid = ownerEid
end

function Summon:Owner() return GhostMgr.Instance:GetGhost(self.ownerEid) end

function Summons.GetSummonById(eid)
    for _, ghost in ipairs(GhostMgr.Instance:GetGhostsByType(GhostType.GHOST_TYPE_SUMMON) or {}) do
        local summon = ghost.ILGhostBase
        if summon.ownerEid == eid and not summon.isRemoved then return ghost end
    end
end

function Summons.ContainSummonById(eid) return Summons.GetSummonById(eid) ~= nil end

function Summons.DelSummonById(eid)
    local summon = Summons.GetSummonById(eid)
    if summon then GhostMgr.Instance:DelGhost(summon.EID, 0) end
end

-- Players of this game have no guard.
local Guards = class("Hotfix.GuardMgrFacade")
function Guards.GetGuardObject() return nil end
