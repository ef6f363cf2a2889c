-- The player's skills and their places on the bar.
local skills = require("LuaLogic/Data/Skills")

local known = {}  -- by place

SkillMediator = {}

-- The first skills of a calling; the server tells of those that are learned later.
function SkillMediator.Begin(calling)
    for place in pairs(known) do known[place] = nil end
    for id, skill in pairs(skills) do
        if id // 100 % 10 == calling then known[skill.place] = id end
    end
end
function SkillMediator.Learn(id, place) known[place] = id end

function SkillMediator.GetSkillIdByPos(place) return known[place] or -1 end
function SkillMediator.GetSkillPosBySid(id)
    for place, each in pairs(known) do
        if each == id then return place end
    end
    return -1
end
function SkillMediator.CheckSkillExist(id) return SkillMediator.GetSkillPosBySid(id) >= 0 end
function SkillMediator.CheckSkillExistByPos(place) return known[place] ~= nil end
function SkillMediator.CheckSkillCanAutoUse(id)
    return SkillMediator.CheckSkillExist(id) and skills[id].isActive == 1
end
function SkillMediator.GetAutoAttackSkillPos() return SkillProp.skillPositionType_base1 end

function SkillMediator.GetSkillList(list)
    for _, id in pairs(known) do list[#list + 1] = id end
    table.sort(list)
    return list
end
