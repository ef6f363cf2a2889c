-- The way to the cross server, which all realms share, and home again. The session (GameMain) changes
-- the connection; the server's enter message then loads the scene as always.
local Net, session = Core.NetWorkUtils, Core.GameMain
local MC_Scene = 4
local MsgCrossServerRequest, MsgCrossServerResponse = 241, 242
local MsgBackToServerRequest, MsgBackToServerResponse = 251, 252
local MC_Login, MsgPlayerEnterGameNotify, MsgEnterCrossGameExResponse = 1, 118, 122
local commonGround = 9001
local refusal  -- why the cross server has sent the player home
local wasAway = false  -- when the last map had loaded

Crossing = {}

function Crossing.IsAway() return session.m_ChangeServer end

-- Asks for the way there or, from there, for the way home.
function Crossing.Travel()
    if IsWaiting() then return end
    BeginWait(20)  -- a connection that is silent for 15 s is lost, and made again
    if Crossing.IsAway() then
        SendMessage(MC_Scene, MsgBackToServerRequest)
    else
        SendMessage(MC_Scene, MsgCrossServerRequest, "int32", commonGround)
    end
end

local function switchServer()
    local errcode = Net.Pop_int32()
    if errcode ~= 0 then
        EndWait()
        return TellError(errcode)
    end
    local id, ip, port = Net.Pop_int32(), Net.Pop_string() or "", Net.Pop_int32()
    SwitchedOn.Forget()  -- who travels has ended his work here
    session.Instance:CrossServer(ip, port, tostring(id))
end
ReadMessage(MC_Scene, MsgCrossServerResponse, switchServer)
ReadMessage(MC_Scene, MsgBackToServerResponse, switchServer)

local function arrive()
    session.Instance.backCSFlag = false  -- or the session would not enter the game again after a lost connection
    Reconnect.OnArrival()
end
ReadMessage(MC_Login, MsgPlayerEnterGameNotify, arrive)

-- The cross server has its own answer. Whom it does not let in goes home.
ReadMessage(MC_Login, MsgEnterCrossGameExResponse, function()
    local errcode = Net.Pop_int32()
    if errcode == 0 then return arrive() end
    local home = session.Instance.mLoginSvrInfo
    session.Instance:CrossServer(home.serverIp, home.serverPort, home.serverName)
    refusal = errcode  -- only now, for this ends the connection
end)

local EVENT_LOGOUT_GAME = 3
Core.EventConnLua.Instance:RegistEvent(EVENT_LOGOUT_GAME, "Crossing", function() refusal, wasAway = nil, false end)
ListenTo("onGameMapLoadComp", function()
    if refusal then
        TellError(refusal)
    elseif wasAway ~= Crossing.IsAway() then
        TellPlayer(Crossing.IsAway() and 95556 or 95557)
    end
    refusal, wasAway = nil, Crossing.IsAway()
end)
