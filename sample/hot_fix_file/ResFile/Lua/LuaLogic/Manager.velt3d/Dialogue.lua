-- What a tap on a person or a plant leads to: the dialogue window, or picking.
local people = require("LuaLogic/Data/Actors").people

local EVENT_COLLECT_ITEM_STATE_CHANGE = 3001
local window = Core.UINameEnum.NPCWindowUI
local Net = Core.NetWorkUtils

-- `picking` is {name, since, seconds} while the player picks a plant. `addressed` is {person,
-- order} while the player waits for an answer, which is void once he has another order.
Dialogue = {picking = nil, addressed = nil, isTalking = false, listeners = {}}

-- The server may move the player away from the person or the plant in the middle of it.
local farthest = 8  -- units; the server allows no more
function Dialogue.IsNear()
    local player, figure = Core.GhostMgr.Instance.Player, Core.PlayerInfoMgr.Instance.mTargetNpc
    return player and figure and Core.Vector3.Distance(player.transform.position, figure.transform.position) <= farthest
end

-- A talk owns the screen: the HUD makes room while one is shown.
function Dialogue.SetTalking(isTalking)
    Dialogue.isTalking = isTalking
    for _, listener in pairs(Dialogue.listeners) do listener() end
end

local function setPicking(picking)
    Dialogue.picking = picking
    local player = Core.GhostMgr.Instance.Player
    if player then
        player:SetGhostState(Core.GhostStateType.Collect, picking ~= nil)
        player:SetMixedAnimState(picking ~= nil, Core.AnimatorDefine.Trigger_Collect)
    end
    local bus = Core.EventConnLua.Instance
    bus:PopDataPacket():SetBool(picking ~= nil)
    bus:SendEvent(EVENT_COLLECT_ITEM_STATE_CHANGE)
end

local function turn(person, point)
    local way = point - person.position
    Core.Tween.KillAll(person)
    Core.Tween.Rotate(person, Core.Vector3(0, math.deg(math.atan(way.x, way.z)), 0), 0.35)
end

-- The client has just addressed the person; the window opens with the server's answer.
function Dialogue.Begin(id)
    local person, object = people[id], Core.PlayerInfoMgr.Instance.mTargetNpc
    if not person or not object or Dialogue.picking then return end
    Core.MovementFacade.ClearFollowPath(-1)
    local player = Core.GhostMgr.Instance.Player
    player:LookAtTarget(object.transform.position)
    if not person.gatherSeconds then
        turn(object.transform, player.transform.position)
        Dialogue.addressed = {person = id, order = Core.PlayerDeriveFacade.LatestOrder()}
        return
    end
    SendMessage(Core.Msg.MC_Scene, 74, "uint16", object:Get("Ghost").EID)
    setPicking {name = person.name, since = os.clock(), seconds = person.gatherSeconds}
end

function Dialogue.StopPicking()
    if Dialogue.picking then setPicking(nil) end
end

local function endTalk()
    Dialogue.addressed = nil
    if Core.UIMgr.Instance:GetUIStateEx(window) then CloseWindow(window) end
end

function Dialogue.End()
    Dialogue.picking = nil
    endTalk()
end

-- The player turns to something else.
function Dialogue.Leave()
    endTalk()
    Dialogue.StopPicking()  -- last: a quest that he follows may begin with the next plant at once
end
ListenTo("onGameMapChanged", Dialogue.Leave)

-- MsgClickNPCResponse
local mostFunctions = 16
ReadMessage(Core.Msg.MC_Quest, 101, function()
    local id, code, functions = Net.Pop_int32(), Net.Pop_int32(), {}
    for i = 1, math.min(Net.Pop_int16(), mostFunctions) do
        functions[i] = {functionid = Net.Pop_int16(), data = Net.Pop_int32()}
        Net.Pop_int32()
        Net.Pop_int32()
    end
    local addressed = Dialogue.addressed
    if not people[id] or not addressed or id ~= addressed.person then return end
    Dialogue.addressed = nil
    if addressed.order ~= Core.PlayerDeriveFacade.LatestOrder() or not Dialogue.IsNear() then return end
    if code ~= 0 then return TellError(code) end
    if not Core.HandleQuestMgr.Instance:CheckCanPushNPCPanel(functions) then return end
    local quest = functions[1] and functions[1].functionid == 0 and functions[1].data or 0
    ShowWindow(window, Core.UIWindowShowMode.DoNothing, {id, quest})  -- the HUD stays
end)

-- MsgPickPlantResponse
ReadMessage(Core.Msg.MC_Scene, 75, function()
    local code = Net.Pop_int32()
    if code ~= 0 and Dialogue.picking then TellError(code) end
    Dialogue.StopPicking()
end)
