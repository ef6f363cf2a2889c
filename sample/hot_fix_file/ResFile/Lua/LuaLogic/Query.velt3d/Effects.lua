-- Queries for frame animations and effects.
local Query = require("LuaLogic/Manager/other_data/Query")

local define, value = Query.define, Query.value

define("getFrameAnimData", "int -> int float", function() end)

-- Effects with a template for each render quality: the name, then low, middle and high.
local byQuality = {
    {"Object/ef_Passinto", "Object/ef_Passinto_low", "Object/ef_Passinto", "Object/ef_Passinto"},
}
value("GetEffectIndexCount", "int", function() return #byQuality end)
define("GetEffectIndexData", "int -> string string string string", function(row)
    return table.unpack(byQuality[row] or {})
end)
