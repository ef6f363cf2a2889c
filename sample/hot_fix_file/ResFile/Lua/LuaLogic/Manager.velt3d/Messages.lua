-- What comes from outside: messages of the server that scripts read, and events of the game.

-- ---- messages ----

local readers = {}

-- From now on the reader gets this message instead of the client; it takes the fields in their
-- order with NetWorkUtils.Pop_int32() and the like.
function ReadMessage(category, id, reader)
    local key = category << 16 | id
    readers[key] = reader
    Core.UIMgr.NetWorkUtils.AddLuaMsgId(key)
end

function GetData(key)
    if readers[key] then readers[key]() end
end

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
