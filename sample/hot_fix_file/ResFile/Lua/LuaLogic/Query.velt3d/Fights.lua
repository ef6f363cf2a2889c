-- Queries for targets, auto battle and damage numbers.
local Query = require("LuaLogic/Manager/other_data/Query")
local numbers = require("LuaLogic/Data/Numbers")

local define, value = Query.define, Query.value

for _, name in ipairs {
    "CheckGhostAttckCondition", "CheckCanBeAttackExt", "CheckTargetAutoSel", "CheckGhostCanCollect"
} do
    define(name, "int -> bool", function() return true end)
end
value("CheckNeedSeekerTarget", "bool", function() return true end)

local wanted = -1  -- the kind of monster that the automatic battle looks for
value("CheckAutoSelectTargetMonsterSid", "int", function() return wanted end)
define("SetAutoSelectTargetMonsterSid", "int -> ", function(monster) wanted = monster end)
define("AutoCheckerRecovery", "-> ", function() end)
define("AutoSellLowItem", "-> ", function() end)
define("getGeneInfoDead", "int -> bool", function(gene) return PlayerMediator.GetGeneDeduction(gene) end)
define("gdSQCount", "int -> int", function() return 0 end)
define("getDesignationInfo", "long -> string", function() end)

value("GetHPFlyDirectionCount", "int", function() return numbers.directions end)
define("GetHPFlyDefaultAnim", "int -> string", function() return numbers.usual end)
value("GetHPFlyTypeCount", "int", function() return #numbers.styles end)
local function styleOf(number) return numbers.styles[number + 1] end
define("GetHPFlyAnim", "int int -> string", function(style) return styleOf(style) and styleOf(style).font end)
define("GetHPFlyTypeOffset", "int -> float float float float float float", function(style)
    if styleOf(style) then return table.unpack(styleOf(style).offset) end
end)
for _, font in ipairs {"", "Trans"} do
    define("GetHPFlyTypeDictionaryCount" .. font, "int -> int", function(style)
        return styleOf(style) and #styleOf(style).written
    end)
    define("GetHPFlyTypeDictionary" .. font, "int int -> int int", function(style, index)
        local it = styleOf(style)
        if it then return it.written:byte(index), it.drawn:byte(index) end
    end)
end
