-- The command that does the next step of a quest: talk, hunt, gather or travel. It ends when the
-- quest's state changes; the game's scripts then queue it again for the step after that.
local HandleQuest = class("Hotfix.HandleQuestAction", Journey)

local EVENT_COLLECT_ITEM_STATE_CHANGE, EVENT_CHANGE_NEED_CHECK_QUEST = 3001, 3002
local NPC, MONSTER = GhostType.GHOST_TYPE_NPC, GhostType.GHOST_TYPE_MONSTER
local patienceSeconds = 2  -- before it taps a person or a plant again

local function send(event, flag)
    EventConnLua.Instance:PopDataPacket():SetBool(flag)
    EventConnLua.Instance:SendEvent(event)
end

local function switchAutoBattle(isOn)
    if AutoBattleMgr.Instance.AutoBattleState ~= isOn then
        ActionFacade.ChangeGuajiState(isOn, false, false, true, nil)
    end
end

function HandleQuest:Begin(packet)
    self.quest = DataPacketPool.GetInt(packet, 0)
    self.questState = LuaTaskMediator.GetTaskState(self.quest)
    self.nextTap = 0
    local step = Ask("GetQuestStep", self.quest)
    if step then self.act, self.target = HandleQuest[step:GetString(0)], step:GetInt(1) end
    HandleQuestMgr.Instance:SetDoingQuestState(self.quest)
    switchAutoBattle(false)
end

function HandleQuest:Step(player)
    -- Whoever was taken to another map in the middle of his work has the way before him again.
    if self.workScene and self.workScene ~= GameSceneManager.Instance.SceneId then
        return HandleQuestMgr.Instance:HandleQuest(self.quest, true)
    end
    if self.act and LuaTaskMediator.GetTaskState(self.quest) == self.questState then return self:act(player) end
    switchAutoBattle(false)
    self:Finish()
end

-- True when it is time for another tap.
function HandleQuest:HasWaited(isBusy)
    local isDue = not isBusy and os.clock() >= self.nextTap
    if isBusy or isDue then self.nextTap = os.clock() + patienceSeconds end
    return isDue
end

function HandleQuest:Talk(player)
    local hasArrived, person = self:WalkToGhost(player, NPC, self.target, self.talkingDistance)
    if hasArrived and person and self:HasWaited(player:CheckGhostState(GhostStateType.ChatWithNpc)) then
        player:ClickNpc(person)
    end
end

-- The auto battle does the fighting, and prefers the quest's monster.
function HandleQuest:Hunt(player)
    HandleQuestMgr.Instance:SetKillMonsterSid(self.target)
    local prey = NearestGhost(player, MONSTER, self.target) or NearestGhost(player, GhostType.GHOST_TYPE_MG, self.target)
    if self.workScene then return switchAutoBattle(true) end
    if self:WalkToGhost(player, MONSTER, self.target, self.fightingDistance, prey) then self:BeginWork() end
end

function HandleQuest:BeginWork() self.workScene = GameSceneManager.Instance.SceneId end

-- The client walks from plant to plant while the auto battle checks the quest.
function HandleQuest:Gather(player)
    if not HandleQuestMgr.Instance.NeedCheckQuest then
        if not self:WalkToGhost(player, NPC, self.target, self.fightingDistance) then return end
        self:BeginWork()
        send(EVENT_CHANGE_NEED_CHECK_QUEST, true)
        self:HasWaited(true)
        return switchAutoBattle(true)
    end
    -- It looks for the next plant only after an event, and none comes when one grows again.
    if self:HasWaited(player:CurInMoving() or player:CheckGhostState(GhostStateType.Collect)) then
        send(EVENT_COLLECT_ITEM_STATE_CHANGE, false)
    end
end

function HandleQuest:Travel(player) self:WalkTo(player, AskPlace("GetArrivalPlace", self.target), 2) end
