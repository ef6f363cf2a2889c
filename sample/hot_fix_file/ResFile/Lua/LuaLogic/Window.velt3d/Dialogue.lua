-- What a person says. While the player follows the quest, the answer gives itself after a while.
local people = require("LuaLogic/Data/Actors").people
local items, rows = require("LuaLogic/Data/Items"), require("LuaLogic/Data/Quests")

local EVENT_NPC_DIALOG_UI_SHOWED = 20017
local lettersPerSecond, leastSeconds = 25, 3
local quest, answer, answerAt, shownSeconds, closeUp

local function write(object, text) object:Get("Label").text = text end

local function describe(reward)
    local parts = {}
    if reward.experience then parts[1] = LanguageMnager.Format(95614, reward.experience) end
    if reward.money then parts[#parts + 1] = LanguageMnager.Format(95615, reward.money) end
    for _, gift in ipairs(reward.items or {}) do
        local item = items[gift[1]]
        if (item.calling or PlayerMediator.state.calling) == PlayerMediator.state.calling then
            parts[#parts + 1] = gift[2] > 1 and gift[2] .. " " .. item.name or item.name
        end
    end
    return table.concat(parts, ", ")
end

-- The usual places of these notices are those of the speech.
local notices, usualPlaces = {Function = "Notices", RollNum = "Numbers"}, {}

local function placeLike(rect, place)
    rect.anchorMin, rect.anchorMax, rect.anchoredPosition = place.anchorMin, place.anchorMax, place.anchoredPosition
end

local function moveNotices(isTalking)
    for kind, place in pairs(notices) do
        local rect = Core.UIRootManager.Instance.NotifyLv2.transform:FindChild(kind).gameObject:Get("RectTransform")
        if not usualPlaces[kind] then
            usualPlaces[kind] = {}
            placeLike(usualPlaces[kind], rect)
        end
        placeLike(rect, isTalking and gameObject.transform:FindChild(place).gameObject:Get("RectTransform") or usualPlaces[kind])
    end
    if not isTalking then usualPlaces = {} end
end

local function setTalking(isTalking)
    local player = Core.GhostMgr.Instance.Player
    if player then player:SetGhostState(Core.GhostStateType.ChatWithNpc, isTalking) end
    Dialogue.SetTalking(isTalking)
    moveNotices(isTalking)
end

function OnShow(parameters)
    local person = people[parameters[1]]
    quest = rows[parameters[2]] and parameters[2]
    local row = rows[quest]
    local isOffer = TaskMediator.GetTaskState(quest) == QuestState.offered
    local words = row and (isOffer and row.offer or row.thanks) or person.says
    write(personName, person.name)
    write(subject, row and row.title or person.title)
    write(speech, words)
    write(reward, row and describe(row.reward) or "")
    panel:Get("RectTransform").sizeDelta = Core.Vector2(720, 80 + GrowWithText(speech, 80) + GrowWithText(reward, 56))
    answer = LanguageMnager.Get(not row and 95612 or isOffer and 95610 or 95611)
    write(answerText, answer)
    answerAt, shownSeconds = os.clock() + math.max(leastSeconds, #words / lettersPerSecond), nil
    setTalking(true)
    Core.PlayerInfoMgr.Instance.InNpcRangeID = parameters[1]  -- the window closes when the person leaves
    local figure = Core.PlayerInfoMgr.Instance.mTargetNpc
    if figure then Core.Tween.CompleteAll(figure.transform) end  -- the close-up is placed by where the person looks
    closeUp = figure and figure:GetOrAddComponent("NPCExhibition")
    if closeUp then closeUp:Move(4.2, 1.7, 10) end
    Core.NotifyMgr.Instance:RmvNotifyByType(Core.NotifyType.MapName)  -- it would cover the face
    Core.EventConnLua.Instance:PopDataPacket():SetInt(parameters[1])
    Core.EventConnLua.Instance:SendEvent(EVENT_NPC_DIALOG_UI_SHOWED)
    PopUp(panel)
    UiLoadCompelte()
end

function OnHide()
    -- Closed without an answer: the quest walk would open it again.
    if quest then TaskMediator.StopFollowing() end
    quest = nil
    Core.PlayerInfoMgr.Instance.InNpcRangeID = 0
    setTalking(false)
    if closeUp and not closeUp:IsNull() then closeUp:Restore() end
    closeUp = nil
end

function OnClick(button)
    Hear("click")
    if button == "Answer" and quest then
        local isOffer = TaskMediator.GetTaskState(quest) == QuestState.offered
        if isOffer then TaskMediator.Accept(quest) else TaskMediator.Submit(quest) end
        quest = nil
    end
    CloseWindow(uiNameIdx)
end

function Update()
    local player = Core.GhostMgr.Instance.PlayerDerive
    if not player or not player:CheckGhostState(Core.GhostStateType.ChatWithNpc) then return end
    local isLeaving = player:HasPathPoint() or Core.MovementFacade.CheckGhostCurInManualOrChangeTo()
    if isLeaving or player:isDie() or not Dialogue.IsNear() then
        quest = nil
        return CloseWindow(uiNameIdx)
    end
    local seconds = quest and TaskMediator.IsOnActionTask(quest, true) and math.ceil(answerAt - os.clock()) or nil
    if seconds and seconds <= 0 then return OnClick("Answer") end
    if seconds == shownSeconds then return end
    shownSeconds = seconds
    write(answerText, seconds and LanguageMnager.Format(95613, answer, seconds) or answer)
end
