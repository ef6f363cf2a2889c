-- What skills put into the world: shots that fly to their target, and objects on the ground.
local Shot = class("Hotfix.GhostFlyingObj", Unnamed)
Shot.kind = GhostType.GHOST_TYPE_FLYINGOBJ

local USUAL_SPEED = 18  -- world units per second
local LONGEST_SECONDS = 3
local FADE_SECONDS = 0.25

-- Lets particles and trails run out, and hides the rest.
local function fadeOut(place)
    local particles, mesh = place.gameObject:Get("ParticleSystem"), place.gameObject:Get("MeshRenderer")
    if particles then particles:Stop() end
    if mesh then mesh.enabled = false end
    for i = 0, place.childCount - 1 do fadeOut(place:Child(i)) end
end

function Shot:Setup(packet)
    self.goal, self.speed = PointIn(packet, 9), USUAL_SPEED
    self.targetEid = DataPacketPool.GetInt(packet, 12)  -- 0 for none
    self.place.position = PointIn(packet, 3)  -- the client has put it on the ground
    self.place:LookAt(self:Goal(), Vector3(0, 1, 0))
end

-- It follows its target while that lives, and then flies on to where it was.
function Shot:Goal()
    local target = GhostMgr.Instance:GetGhost(self.targetEid)
    if target and not target:isDie() then
        self.goal = target.transform.position + Vector3(0, target:GetHeight(true) / 2, 0)
    end
    return self.goal
end

function Shot:SecondsLeft()
    return math.min(Vector3.Distance(self.place.position, self:Goal()) / self.speed, LONGEST_SECONDS)
end

-- The last step of its creation: the shooter has placed it, and it sets off.
function Shot:OnModelLoaded(model, base)
    local from = self.place.position
    local flight = Tween.Number(0, 1, self:SecondsLeft(), function(part)
        self.place.position = from + (self:Goal() - from) * part
    end, self.place)
    flight:SetEase(Ease.Linear):OnComplete(function()
        if self.isRemoved then return end
        -- Its arrival is the moment at which the server's damage is shown.
        local ghost = self.ghost
        AccurateHitMgr.Instance:LogAttackRequest(ghost.EID, self.ownerEid, self.skill, ghost:GetRandomValue(), 0)
        fadeOut(self.place)
        GhostMgr.Instance:DelGhost(ghost.EID, FADE_SECONDS)
    end)
end

-- An effect may end by itself before it arrives.
function Shot:Dispose()
    if not self.isRemoved then GhostMgr.Instance:RemoveGhostWithType(self.ghost.EID, self.kind) end
    Actor.Dispose(self)
end

local Facade = class("Hotfix.GhostFlyingObjFacade")

function Facade.SetFlyingObjOwner(shot, owner, skill)
    local speed = Ask("onGetSkillShotSpeed", skill)
    shot.speed = speed and speed:GetFloat(0) or USUAL_SPEED
    local shooter = owner and owner:Get("Ghost")
    shot.ownerEid, shot.skill = shooter and shooter.EID or 0, skill
end

function Facade.GetFlyingObjLifeTime(shot) return shot.SecondsLeft and shot:SecondsLeft() or 0 end

-- ---- on the ground, until the server takes it away; its static id is the skill ----

local Ground = class("Hotfix.GhostSkill", Unnamed)
Ground.kind = GhostType.GHOST_TYPE_SKILL

local GROUND_FADE_SECONDS = 0.8

function Ground:Setup(packet)
    self.place.euler = Vector3(0, DataPacketPool.GetInt(packet, 6), 0)  -- this cell is in degrees
    local effect = Ask("onGetSkillGroundEffect", self.ghost:GetStaticID())
    if not effect then return end
    local isOthers = DataPacketPool.GetInt(packet, 9) ~= GhostMgr.PlayerEid
    EffectMgr.Instance:PlayEffect(effect:GetString(0) .. "#true", self.object, isOthers, 0, function(played)
        self.effect = played
    end)
end

-- The effect ends with its owner.
function Ground:BeforeDispose(seconds)
    if self.effect and not self.effect:IsNull() then fadeOut(self.effect.transform) end
    Actor.BeforeDispose(self, GROUND_FADE_SECONDS)
end
