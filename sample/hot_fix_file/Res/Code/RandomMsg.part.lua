-- Speech bubbles. An actor with this component says one of its lines now and then, while the player
-- is near enough to hear it and nobody else is talking.
local Speech = class("Hotfix.RandomMsgComponent", "ILGhostComp")

local EARSHOT = 8  -- world units
local BUBBLE_SECONDS = 5
local SHORTEST_INTERVAL = 0.5

local speakers = setmetatable({}, {__mode = "v"})  -- by their actors
local function speechOf(ghost) return PartOf(ghost, speakers, "Hotfix.RandomMsgComponent") end

function Speech:get_CompType() return GhostCompType.RandomMsg end

function Speech:InitComp(eid, ghost)
    self.actor, self.isTalking, self.plan = ghost, false, false
    speakers[ghost] = self
end

function Speech:DisComp()
    self.plan = false
    local actor = rawget(self, "actor")
    if actor then speakers[actor], self.actor = nil, nil end
end

-- Calls back later, unless another plan has taken the place of the present one.
function Speech:After(seconds, callback)
    local plan = self.plan
    self.actor.gameObject:EX_StartDelayAction(seconds, function()
        if rawget(self, "plan") == plan then callback(self) end
    end)
end

local function isAnybodyTalking()
    for actor, speech in pairs(speakers) do
        if speech.isTalking and not actor:IsNull() then return true end
    end
    return false
end

function Speech:Say(text)
    self.isTalking = text ~= ""
    if self.isTalking then HeadTitleUpdateFacade.AddHeadTitle(self.actor) end
    HeadTitleFacade.SetRandomMsg(self.actor, text)
end

function Speech:TakeTurn()
    local plan = self.plan
    local interval = math.max(plan.interval, SHORTEST_INTERVAL)
    local isHeard = PlayerDeriveFacade.DistanceWithPos(self.actor.transform.position, true) <= EARSHOT
    if isHeard and not isAnybodyTalking() then
        self:Say(plan.lines[math.random(#plan.lines)])
        self:After(math.min(BUBBLE_SECONDS, interval * 0.9), function() self:Say("") end)
        plan.left = plan.left - 1
    end
    if plan.left ~= 0 then self:After(interval, self.TakeTurn) end
end

local Facade = class("Hotfix.RandomMsgFacade")

-- `text` holds the lines with "|" between them. A `maxCount` of 0 means no end.
function Facade.SetRandomMsgShow(ghost, text, interval, delay, maxCount)
    local speech = speechOf(ghost)
    if not speech then return end
    local lines = {}
    for line in text:gmatch("[^|]+") do lines[#lines + 1] = line end
    speech:Say("")
    speech.plan = #lines > 0 and {lines = lines, interval = interval, left = maxCount > 0 and maxCount or -1}
    if speech.plan then speech:After(delay, speech.TakeTurn) end
end

-- Says once what the game's tables give this kind of actor for that occasion.
function Facade.PrepareShowRandomMsg(ghost, occasion)
    if not speechOf(ghost) then return end
    GameDataLoad.Data:SetInt(ghost:GetStaticID()):SetInt(occasion)
    local lines = GameDataLoad.Instance:GetDataForLua("onGetRandomMsgData")
    if lines then Facade.SetRandomMsgShow(ghost, lines:GetString(0), BUBBLE_SECONDS, 0, 1) end
end

function Facade.ResetRandomMsgCheckInterval(ghost, interval)
    local speech = speechOf(ghost)
    if speech and speech.plan then speech.plan.interval = interval end
end

function Facade.CheckRandomState(ghost)
    local speech = speechOf(ghost)
    return speech ~= nil and speech.isTalking
end
