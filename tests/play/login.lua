-- The road into the game by messages alone, and a connection that breaks: at each step of the road,
-- and in play.
waitfor(function() return lua("return Core and Core.LoginUIMgr.Instance ~= nil") end, 20)
-- The windows of the login, and the scripts behind them, stay out of it.
lua([[
    for _, window in ipairs {231, 1} do Core.UIMgr.Instance:KillWindow(window) end
    Core.NetWorkUtils.RemoveLuaMsgId(Core.NetWorkUtils.LuaMakeId(1, 2))
]])
lua([[
    local Utils, Login = Core.NetWorkUtils, Core.Msg.MC_Login
    session, net, states = Core.GameMain.Instance, Core.NetManager.Instance, Core.GameStateMgr
    LOGIN, IN_GAME = 2, 4

    -- What the connection tells on the bus.
    events = {}
    local listener = Core.SceneObject.Instantiate(Core.SceneObject.Find("MapRoot"))
    listener.name = "listener"
    listener:Add("GlobalEventListener")
    for _, event in ipairs { 20006, 20007 } do
        Core.EventMgr.Instance:RegistEventListener(event, listener)
        Core.GlobalEventListener.Instance:AddEventListener(event, function()
            events[event] = (events[event] or 0) + 1
        end, "play")
    end

    -- What the login window and the loading window do.
    local function send(id, ...)
        Utils.CreateMsg(Utils.LuaMakeId(Login, id))
        for _, field in ipairs { ... } do Utils["Push_" .. field[1] ](field[2]) end
        Utils.SendMsg()
    end
    local function enter(pid)
        session:SetCharInfo(pid, 1, "Ann", 1, 1, 1, 1, 0, 0, 0, 0, 0, 0, "")
        send(7, { "int64", pid })
    end
    local handle = {
        [112] = function()
            net.m_bEncrypt = true
            send(1, { "string", "" }, { "int32", session.mLoginSvrAid }, { "int32", 9999 },
                { "int32", 0 }, { "string", "" }, { "int32", session.mLoginSvrToken })
        end,
        [2] = function(packet)
            assert(packet:PopInt() == 0, "the server knows the account")
            if packet:PopShort() > 0 then return enter(packet:PopInt64()) end
            send(5, { "string", "Ann" }, { "int16", 1 }, { "int16", 1 }, { "int16", 0 }, { "string", "" })
        end,
        [6] = function(packet)
            assert(packet:PopInt() == 0, "the character is made")
            enter(packet:PopInt64())
        end,
    }
    road = {}  -- the messages that have come
    Core.NetManager.m_NetworkFunc = function(category, packet)
        if category ~= Login or packet.msgID == 51 then return end
        road[#road + 1] = packet.msgID
        if packet.msgID == 118 then
            states.SetStateInt(IN_GAME)
            Core.TimeMgr.Instance:RmvTimeInterval("WaitStartCounterInterval")
        elseif states.getStateInt() == LOGIN and handle[packet.msgID] then
            handle[packet.msgID](packet)
        end
    end
    function connect()
        states.SetStateInt(LOGIN)
        road, events, session.okActionFunc = {}, {}, nil
        bytesBefore = net.m_nGetDataAll
        net:StartConnect(session.mLoginSvrInfo.serverIp, session.mLoginSvrInfo.serverPort)
    end
    function count(event) return events[event] or 0 end

    Core.HttpManager.Instance:AddCallBack(function(event)
        session.mLoginSvrAid = tonumber(event.m_www.text:match('"aid":(%d+)'))
        session.mLoginSvrToken = tonumber(event.m_www.text:match('"token":(%d+)'))
    end)
    Core.HttpMsgUtils.LoginMsg("Ann", "Ann", "pass word")
]])
local ip, port = server("game"):match("(.*):(%d+)")
lua(("session.mLoginSvrInfo.serverIp, session.mLoginSvrInfo.serverPort = '%s', %d"):format(ip, port))
waitfor(function() return lua("return session.mLoginSvrToken ~= 0") end)

local function enters()
    waitfor(function() return lua("return states.getStateInt() == IN_GAME") end, 3)
end
local function ids() return lua("return table.concat(road, ' ')") end

-- The first time the character is made, later it is there.
lua("connect()")
enters()
assert(ids() == "112 2 6 8 118", ids())
lua("connect()")
enters()
assert(ids() == "112 2 8 118", ids())

-- Cut after every few bytes of it. On the road the player is told, and the next try works; once the
-- character is in the game the client comes back by itself.
local length = lua("return net.m_nGetDataAll - bytesBefore")
local told, back = 0, 0
for after = 0, length, 6 do
    server("delay 0.05")
    lua("connect()")
    wait()
    server("delay 0")
    server("cut " .. after)
    waitfor(function() return lua("return count(20006) > 0") end, 3)
    wait()
    if lua("return session.okActionFunc ~= nil") then
        told = told + 1
        lua("connect()")
    else
        back = back + 1
        assert(lua("return session.reconnectCount == 1"), "after " .. after .. " bytes")
    end
    enters()
end
log(("%d cuts were told, %d mended"):format(told, back))
assert(told > 10 and back > 0)

-- In play the client comes back by itself, also from a server that has fallen silent.
lua("road, events = {}, {}")
server("cut")
waitfor(function() return lua("return count(20006) == 1 and #road > 0") end, 3)
enters()
assert(ids() == "112 2 8 118", ids())
server("pongs off")
waitfor(function() return lua("return count(20006) == 2") end, 21)
server("pongs on")
enters()

-- A server that is gone is tried five times, nine seconds each; then the player is told.
lua("events, session.okActionFunc = {}, nil")
server("refuse on")
server("cut")
wait(44)
assert(lua("return count(20007) == 4 and session.reconnectCount == 5 and not session.okActionFunc"))
wait(2)
assert(lua("return count(20007) == 5 and session.reconnectCount == 0 and session.okActionFunc ~= nil"))
wait(20)
assert(lua("return count(20007) == 5"), "the client has given up")
server("refuse off")
lua("connect()")
enters()

local status = server("status")
assert(status:find("faults=0", 1, true), status)
log("the player is in the game")
