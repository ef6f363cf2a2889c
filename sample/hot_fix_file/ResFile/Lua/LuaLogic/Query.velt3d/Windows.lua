-- Queries for windows and their tabs.
local Query = require("LuaLogic/Manager/other_data/Query")
local windows = require("LuaLogic/Data/Windows")

local define, column, value = Query.define, Query.column, Query.value

define("getUIData", "int -> int string", function(id)
    if windows[id] then return windows[id].layer, windows[id].path end
end)
column("GetUIWindodName", "string", windows, "name")
define("GetUIWindodIdx", "string bool -> int", function(name)
    for id, window in pairs(windows) do
        if window.name == name then return id end
    end
end)
define("JudgeUIWindowRes", "string -> int", function(name)
    for _, window in pairs(windows) do
        if window.name == name then return window.parent and 1 or 0 end
    end
    return 0
end)
column("getUIChildData", "string", windows, "path")
-- Whether the back key closes it.
define("CheckPanelInWhiteList", "int -> bool", function(id)
    -- While a message box is open the back key is meant for it, and the session closes it.
    if Core.UIMgr.Instance:GetUIStateEx("NorPopPanel") then return false end
    return windows[id] ~= nil and windows[id].layer > 1 and not windows[id].stays
end)
define("getUIDynamicBundle", "int -> string", function() return "" end)
define("getUIDynamicTexture2D", "int -> string", function() return "" end)
define("GetUIControllerData", "int -> int float float", function(id)
    local closes = windows[id] and windows[id].closes  -- by itself, after so many seconds
    if closes then return 1, closes[1], closes[2] end
    return 0, 0, 0
end)
-- The HUD leaves out the side of the screen's notch. If it does not follow the device, it leaves out both sides,
-- and a turn moves nothing.
define("CheckSafeArea", "float float -> float float", function(x, width)
    if SystemSettingsManager.options.Orientation.get() then return x, width end
    local notch = math.max(x, 1 - x - width)
    return notch, 1 - 2 * notch
end)
value("GetBarrageNum", "int", function() return 3 end)

-- The tabs of a frame. One with a `level` is locked until the player has reached it.
local function tab(id, index) return windows[id] and windows[id].tabs and windows[id].tabs[index] end
local function stateOf(it) return PlayerMediator.state.level >= (it.level or 0) and 1 or 0 end
define("getUIContainerCountData", "int -> int", function(id)
    return windows[id] and windows[id].tabs and #windows[id].tabs or 0
end)
define("getUIContainerData", "int int -> string string int string", function(id, index)
    local it = tab(id, index)
    if it then return table.concat(it.panels, "#"), LanguageMnager.Get(it.text), stateOf(it), it.icon end
end)
define("GetBaseUIWindowFrameState", "int int -> int", function(id, index)
    return tab(id, index) and stateOf(tab(id, index))
end)
