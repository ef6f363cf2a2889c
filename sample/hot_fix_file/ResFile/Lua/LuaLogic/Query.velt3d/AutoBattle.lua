-- Queries of the auto battle.
local Query = require("LuaLogic/Manager/other_data/Query")

local define, value = Query.define, Query.value

value("CheckAutoSelectTargetMonsterSid", "int", function() return FindTargetExt.wanted end)
define("SetAutoSelectTargetMonsterSid", "int -> ", function(monster) FindTargetExt.wanted = monster end)
define("AutoCheckerRecovery", "-> ", function() AutoBattle.Recover() end)
define("AutoSellLowItem", "-> ", function() AutoBattle.MakeRoom() end)
