-- The player's skills and their places on the bar.
local buffs, skills = require("LuaLogic/Data/Buffs"), require("LuaLogic/Data/Skills")
local P, Net = SkillProp, Core.NetWorkUtils

local known  -- by place
ForEachCharacter(function() known = {} end)

SkillMediator = {
    -- The places that have a button in the HUD.
    buttons = {
        P.skillPositionType_base1, P.skillPositionType_role1, P.skillPositionType_role1 + 1,
        P.skillPositionType_role1 + 2, P.skillPositionType_transform,
    },
    version = 0,  -- grows whenever the list or the usable skills change
}

-- MsgUpdPlayerSkillDataNotify: all skills that the character knows.
local mostSkills = 200
ReadMessage(Core.Msg.MC_Player, 14, function()
    Net.Pop_int32()
    known = {}
    for _ = 1, math.min(Net.Pop_int16(), mostSkills) do
        local id, _, _, place = Net.Pop_int32(), Net.Pop_int32(), Net.Pop_int32(), Net.Pop_int16()
        Net.Pop_int32()  -- its runes
        Net.Pop_int32()
        if skills[id] then known[place] = id end
    end
    SkillMediator.version = SkillMediator.version + 1
end)

function SkillMediator.IsTransformed()
    return Core.BuffEffectMgrFacade.ContainsEffectByType(Core.GhostMgr.Instance.Player, BuffEffectType.BuffEffectType_Transform)
end

-- A transformed player has the skills of that form, and no others.
function SkillMediator.FitsForm(id)
    return (SkillMediator.GetSkillPosBySid(id) >= P.skillPositionType_transform_base1) == SkillMediator.IsTransformed()
end

-- Returns the place of the first base attack of the present form.
function SkillMediator.BasePlace()
    return SkillMediator.IsTransformed() and P.skillPositionType_transform_base1 or P.skillPositionType_base1
end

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
    local manager = Core.SkillManager.Instance
    return SkillMediator.CheckSkillExist(id) and SkillMediator.FitsForm(id) and manager:CheckSkillCoolDown(id)
        and manager:CheckHasEnoughMP(id)
end

-- Auto battle casts whatever is ready, a shield only when the player is hurt. A fight that the player
-- has begun goes on with base attacks.
local shieldBelow = 0.7  -- of the health
function SkillMediator.GetAutoAttackSkillPos()
    -- A skill that waits for its target to be in range keeps its turn.
    local waiting = Core.CombatFacade.GetPreUseSkill(Core.GhostMgr.Instance.Player.m_combatSystem)
    if SkillMediator.CheckSkillCanAutoUse(waiting) then return SkillMediator.GetSkillPosBySid(waiting) end
    if Core.AutoBattleMgr.Instance.AutoBattleState then
        local health, most = table.unpack(PlayerMediator.state.health)
        for place = P.skillPositionType_role1, P.skillPositionType_role10 do
            local id = known[place]
            if id and (skills[id].power > 0 or health < shieldBelow * most) and SkillMediator.CheckSkillCanAutoUse(id) then
                return place
            end
        end
    end
    return SkillMediator.BasePlace()
end

-- What the skill does, in a line.
function SkillMediator.Describe(id)
    local skill = skills[id]
    local buff = buffs[skill.buff]
    if skill.power == 0 then return buff and buff.about or "" end
    local words = LanguageMnager.Format(skill.targets > 1 and 95515 or 95514, math.floor(skill.power * 100 + 0.5), skill.targets)
    if skill.lingers > 0 then
        words = LanguageMnager.Format(95516, words, math.floor(skill.lingerPower * 100 + 0.5), skill.lingers // 1000)
    end
    return buff and buff.does and LanguageMnager.Format(95517, words, buff.does) or words
end

function SkillMediator.GetSkillList(list)
    for _, id in pairs(known) do list[#list + 1] = id end
    table.sort(list)
    return list
end

-- Buffs change which skills can be used.
ListenTo("onEffectStateChanged", function(ghost)
    if ghost and ghost.EID == Core.GhostMgr.PlayerEid then SkillMediator.version = SkillMediator.version + 1 end
end)
