-- The way to the cross server, which all realms share, and home again. The session (GameMain) changes
-- the connection; the server's enter message then loads the scene as always.
local Net, session = Core.NetWorkUtils, Core.GameMain
local MC_Scene = 4
local MsgCrossServerRequest, MsgCrossServerResponse = 241, 242
local MsgBackToServerRequest, MsgBackToServerResponse = 251, 252
local commonGround = 9001

Crossing = {}

function Crossing.IsAway() return session.m_ChangeServer end

-- Asks for the way there or, from there, for the way home.
function Crossing.Travel()
    if Crossing.IsAway() then
        SendMessage(MC_Scene, MsgBackToServerRequest)
    else
        SendMessage(MC_Scene, MsgCrossServerRequest, "int32", commonGround)
    end
end

local function switchServer()
    local errcode = Net.Pop_int32()
    if errcode ~= 0 then return TellError(errcode) end
    local id, ip, port = Net.Pop_int32(), Net.Pop_string() or "", Net.Pop_int32()
    session.Instance:CrossServer(ip, port, tostring(id))
end
ReadMessage(MC_Scene, MsgCrossServerResponse, switchServer)
ReadMessage(MC_Scene, MsgBackToServerResponse, switchServer)

-- While this flag is set, the session does not enter the game again after a lost connection.
ListenTo("onGameMapLoadComp", function() session.Instance.backCSFlag = false end)
