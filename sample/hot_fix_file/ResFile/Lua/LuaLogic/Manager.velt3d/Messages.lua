-- What comes from outside and what goes there: messages of the server, and events of the game.

-- ---- messages ----

local Net = Core.NetWorkUtils
local readers = {}

-- From now on the reader gets this message. It takes the fields in their order, as in
-- Net.Pop_int32().
function ReadMessage(category, id, reader)
    local key = category << 16 | id
    readers[key] = reader
    Net.AddLuaMsgId(key)
end

-- Sends a message. Each field comes with its kind: SendMessage(17, 1, "int64", player)
function SendMessage(category, id, ...)
    Net.CreateMsg(category << 16 | id)
    local fields = {...}
    for i = 1, #fields, 2 do Net["Push_" .. fields[i]](fields[i + 1]) end
    Net.SendMsg()
end

function GetData(key)
    if readers[key] then readers[key]() end
end

-- MsgFuncDataNotify brings many things, told apart by a number of `FuncProp`. The reader gets its three numbers
-- and its text.
local funcReaders = {}
function ReadFuncData(id, reader) funcReaders[id] = reader end
ReadMessage(Core.Msg.MC_Player, 381, function()
    local id, x, y, z, text = Net.Pop_int16(), Net.Pop_int64(), Net.Pop_int64(), Net.Pop_int64(), Net.Pop_string()
    if funcReaders[id] then funcReaders[id](x, y, z, text) end
end)

-- ---- events ----

ExtFacade = {}

local listeners = {}
for _, event in ipairs {
    "onAttrChange", "onStringAttrChange", "onGhostStateChanged", "onGhostBasicInfoChanged",
    "onGameMapChanged", "onScenePropChange", "onScenePropStrChange", "onGameMapLoadComp",
    "onGhostModelLoaded", "onGhostAppear", "onGhostRemove", "onGhostCompInit",
    "onGhostMoveNotifyWithoutNormal", "onGhostBecameTarget", "onGhostRemoveTarget",
    "onGhostTargetChanged", "onGhostUseSkill", "onLastAttackMeChanged", "onMoveStateChange",
    "onEffectStateChanged"
} do
    local list = {}
    listeners[event] = list
    ExtFacade[event] = function(...)
        for i = 1, #list do list[i](...) end
    end
end

-- Calls the listener with what the event brings along.
function ListenTo(event, listener) table.insert(listeners[event], listener) end

-- The words of a game master's command.
local commands = {}
function AddCommand(word, command) commands[word] = command end
function ExtFacade.OnClientGmFunc(words)
    if commands[words[1]] then commands[words[1]](table.unpack(words, 2)) end
end
