-- Queries for skills.
local Query = require("LuaLogic/Manager/other_data/Query")
local actors = require("LuaLogic/Data/Actors")
local skills = require("LuaLogic/Data/Skills")

local define = Query.define

for name, field in pairs {
    onGetSkillSearcherTypeData = "search", onGetSkillIsTargetAlliesTypeData = "forFriends",
    onGetSkillMoveAllowedData = "canMove", onGetSkillProtectTimeData = "protect",
    onGetSkillDistanceData = "distance", onGetSkillDatax = "radius", onGetSkillDatay = "width",
    onGetSkillDmgSoundData = "hitSound", onGetSkillLegalityData = "isActive",
    onGetSkillPassiveData = "isPassive", onGetSkillRangeEffectDurationData = "groundTime",
    onGetSkillRangeWarn = "warnShape", onGetSkillTimeoutData = "timeout", onGetSkillDefaultPos = "place"
} do
    define(name, "int -> int", function(id) return skills[id] and (skills[id][field] or 0) end)
end
for name, field in pairs {
    onGetSkillNameData = "name", onGetSkillClipNameData = "clip", onGetSkillShakeData = "shake",
    onGetSkillCameraViewData = "zoom", onGetSkillMotionEffectTime = "blur",
    onGetSkillEffectSrcData = "effect", onGetSkillEffectMidData = "flight",
    onGetSkillEffectTgtData = "hit", onGetSkillEffectDmgData = "wound",
    onGetSkillEffectCritDmgData = "deepWound"
} do
    define(name, "int -> string", function(id) return skills[id] and (skills[id][field] or "") end)
end
define("onGetSkillStepRatesCountData", "int -> int", function(id) return skills[id] and #skills[id].hits end)
define("onGetSkillStepRatesData", "int int -> float", function(id, step)
    return skills[id] and skills[id].hits[step + 1]
end)
define("onGetSkillDisAndMonsDis", "int int -> float", function(id, monster)
    local reach = actors.monsters[monster] and actors.monsters[monster].radius * 4 or 0
    return skills[id] and skills[id].distance + reach
end)
define("GetSKillCostMp", "int -> int", function(id) return skills[id] and skills[id].mana end)
define("CheckSkillCanUse", "int int bool -> bool", function() return true end)
-- The steps of a cast: as many cells as there are.
function Query.all.GetSkillUseFunc(arguments)
    local skill = skills[arguments:GetInt(0)]
    if not skill then return nil end
    local answer = Core.GameDataLoad.Data
    for _, step in ipairs(skill.steps) do answer:SetInt(step) end
    return answer
end
define("onGetBuffEffect", "int -> string", function() return "" end)

-- Change of shape: nobody can yet.
define("GetSpuerSkillEffectConfig", "int bool -> float float float string float", function() end)
define("GetSpuerSkillTransformEffectConfig", "int bool -> string", function() end)
define("GetNvShenRiseModelName", "int -> string", function() end)
