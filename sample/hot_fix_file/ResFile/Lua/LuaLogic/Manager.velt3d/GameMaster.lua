-- The scripts' share of the developer tools: console commands, the performance log and red dots.
local Query = require("LuaLogic/Manager/other_data/Query")
local windows = require("LuaLogic/Data/Windows")

AddCommand("rse", function() Core.OverloadedLua.Instance:Overloader() end)

AddCommand("fps", function()
    Core.GMOperateTool.HideFpsTip(not Core.UIRootManager.Instance.fps.activeSelf)
end)

-- ---- the performance log ----

local cycleSeconds = 10
local recording  -- a new table for each recording, so that the cycle of an earlier one ends

local function logQuery(name, milliseconds)
    Core.TestLogInfo.AddTestLog(Core.TestLogType.GameDataLoad, name, milliseconds, 1)
end

local function sendLater(own)
    Core.Coroutine_Runner.Instance:WaitToInvokeToLua(function()
        if recording ~= own then return end
        Core.GameMain.Instance:TestLogCalc()
        sendLater(own)
    end, cycleSeconds)
end

-- Starts or ends a recording. The client times the messages by itself; the queries are timed here.
AddCommand("perf", function()
    recording = not recording and {} or nil
    Query.onTimed = recording and logQuery
    TellPlayer(recording and 97301 or 97302)
    if recording then sendLater(recording) else Core.GameMain.Instance:TestLogCalc() end
end)

-- ---- red dots ----

RedNodeManager = {}

-- The tree of a window with tabs, for the GM panel. A node's `tick` counts the dots that it shows.
function RedNodeManager.GetSelectRedLayerTick(id)
    local tabs = windows[id] and windows[id].tabs
    if not tabs then return nil end
    local root, buttons = {tick = 0, childs = {}}, RedCheckExt.tabs[id] or {}
    for i in ipairs(tabs) do
        local node = {}  -- without a tick while the window is not loaded
        if buttons[i] and not buttons[i]:IsNull() then
            local dot = buttons[i]:FindChild("RedDot")
            node.tick = dot and dot.gameObject.activeSelf and 1 or 0
            root.tick = root.tick + node.tick
        end
        root.childs[i] = node
    end
    return root
end
