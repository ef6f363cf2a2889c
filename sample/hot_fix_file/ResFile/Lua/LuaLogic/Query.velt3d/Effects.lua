-- Queries for frame animations and effects.
local Query = require("LuaLogic/Manager/other_data/Query")

local define, value = Query.define, Query.value

define("getFrameAnimData", "int -> int float", function() end)
value("GetEffectIndexCount", "int", function() return 0 end)
define("GetEffectIndexData", "int -> string string string string", function() end)
