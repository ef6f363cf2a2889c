-- Queries for the version, the session keys and what is loaded ahead.
local Query = require("LuaLogic/Manager/other_data/Query")
local maps, start = require("LuaLogic/Data/Maps"), require("LuaLogic/Data/Start")

local define, value = Query.define, Query.value

define("LuaTimerCallback", "uint -> ", function(now) _G.ServerTime = now end)
define("LuaGC", "-> ", function() collectgarbage() end)
define("OnLowMemory", "-> ", function() collectgarbage() end)
value("onGameVersion", "string", function() return start.version end)
value("GetEncryptKeyCount", "int", function() return #start.keys end)
define("GetEncryptKey", "int -> string", function(index) return start.keys[index] end)

local function list(name, paths)
    local text = table.concat(paths, ";")
    value(name, "string", function() return text end)
end
list("getPreConstResData", start.ahead.always)
list("getPreLoginData", start.ahead.login)
list("getPreGameResData", start.ahead.game)
list("getDontUnloadRes", start.stays)

local turns = {}  -- by list
local function nextOf(all)
    if #all == 0 then return "" end
    turns[all] = (turns[all] or 0) % #all + 1
    return all[turns[all]]
end
define("get_loading_images", "int -> string", function(scene)
    return (maps[scene] or maps[1001]).loading
end)
value("get_ramdom_loading_images", "string", function() return maps[1001].loading end)
local tips = Core.SystemDefine.IS_VELT_ANDROID and {} or {table.unpack(start.keyTips)}
table.move(start.tips, 1, #start.tips, #tips + 1, tips)
value("GetLoadingTip", "string", function() return nextOf(tips) end)
