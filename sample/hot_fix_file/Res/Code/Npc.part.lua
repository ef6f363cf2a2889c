-- People to talk to, and plants to gather.
local Npc = class("Hotfix.GhostNPC", Actor)
Npc.kind = GhostType.GHOST_TYPE_NPC

-- In world units. Quest automation taps a plant from 5 units away.
local TALK_DISTANCE, GATHER_DISTANCE = 3.5, 5.5
local NAME_DISTANCE, LOOK_SECONDS = 16, 0.4
local CHATTER_SECONDS = 40
local NAME_SIZE = 22  -- the client sets the title below it in size 18

-- By the state of the person's quest.
local marks = {"maininterface_icon_npcget", "maininterface_icon_npcsubmit", "maininterface_icon_npccantget"}

function Npc:Setup(packet)
    local ghost = self.ghost
    local about = Ask("onGetNPCBehaviourData", ghost:GetStaticID())
    self.isPlant = about ~= nil and about:GetBool(0)
    local says = about and about:GetString(1) or ""

    if not self.isPlant then HeadTitleFacade.SetNameFontSize(ghost, NAME_SIZE) end
    HeadTitleFacade.SetShowType(ghost, HeadTitleShowType.OnlyName)
    self:ShowQuestMark()
    self:ShowNameIfNear()
    if says ~= "" then
        ghost:AddILGhostComp("Hotfix.RandomMsgComponent")
        -- Each starts at a time of its own, so that neighbours do not talk at once.
        local delay = 3 + ghost:GetStaticID() * 7 % CHATTER_SECONDS
        RandomMsgFacade.SetRandomMsgShow(ghost, says, CHATTER_SECONDS, delay, 0)
    end
end

function Npc:ShowQuestMark()
    local mark = marks[LuaTaskMediator.OnGetNpcTaskState(self.ghost:GetStaticID())]
    HeadTitleFacade.SetNpcShowState(self.ghost, mark and SpriteManager.Instance:GetSprite(mark))
end

-- From afar only its quest mark is seen: names would pile up at the horizon.
function Npc:ShowNameIfNear()
    HeadTitleFacade.SetNameObjActive(self.ghost, self:DistanceToPlayer() <= NAME_DISTANCE)
    self:After(LOOK_SECONDS, self.ShowNameIfNear)
end

-- The player walks up to it, if need be, and then talks or gathers.
function Npc:OnClickMe(base)
    local player = GhostMgr.Instance.PlayerDerive
    if not player then return end
    base()
    if not self.isPlant then HeadTitleFacade.OnPressNpcTalk(self.ghost, self.object) end
    PlayerDeriveFacade.SetTarget(self.object)
end

local Facade = class("Hotfix.GhostNPCFacade")

function Facade.AddTaskStateModle(npc)
    if npc.ShowQuestMark then npc:ShowQuestMark() end
end

function Facade.CheckNpcDis(npc) return npc.isPlant and GATHER_DISTANCE or TALK_DISTANCE end
function Facade.SetNpcModel(npc, model) npc.ghost.mModelPrefab = model end

-- A gesture, where the model has one; its graph leads back to standing.
function Facade.PlayerIdle2Anim(npc)
    local animator = npc.ghost.animator
    if animator and animator:HasClip("show") then animator:CrossFade("show", 0.2, 0) end
end
