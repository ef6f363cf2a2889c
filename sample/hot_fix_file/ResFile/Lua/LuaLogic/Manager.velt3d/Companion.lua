-- The player's pet: its level, its meals, and the news of both.
local EVENT_PLAYER_ENTITY_ATTR_CHANGE, EVENT_FUNC_DATA_RESPONSE, IN_GAME = 11000, 13012, 4
local bus = Core.EventConnLua.Instance

Companion = {
    row = require("LuaLogic/Data/Actors").pets[1],
    listeners = {},  -- by name; they get whether the pet has just come
}

ForEachCharacter(function() Companion.level = 0 end)  -- there is no pet

-- In percent of its owner's.
function Companion.Strength(level) return 100 + Companion.row.growth * (level - 1) end

function Companion.Feed()
    SendMessage(Core.Msg.MC_Player, 378, "int16", FuncProp.feed_pet, "int64", 0, "int64", 0, "int64", 0, "int64", 0)
end

bus:RegistEvent(EVENT_PLAYER_ENTITY_ATTR_CHANGE, "Companion", function(packet)
    if packet:GetInt(0) ~= EntityProp.attr_pet_level then return end
    local before, now = Companion.level, packet:GetLong(1)
    local isNews = now > before and Core.GameStateMgr.getStateInt() == IN_GAME
    Companion.level = now
    for _, listener in pairs(Companion.listeners) do listener(isNews and before == 0) end
    if isNews and before > 0 then
        OpenWindow("PetLvlUpdPopPanel", 0, Companion.Strength(before) .. " %", Companion.Strength(now) .. " %",
            tostring(before), tostring(now))
    end
end)

bus:RegistEvent(EVENT_FUNC_DATA_RESPONSE, "Companion", function(packet)
    if packet:GetShort(0) == FuncProp.feed_pet and packet:GetInt(1) ~= 0 then TellError(packet:GetInt(1)) end
end)

-- The buffs on the player.
Blessings = {listeners = {}}  -- by name; they get the buff and whether it has come

ListenTo("onEffectStateChanged", function(ghost, buff, isOn)
    if ghost ~= Core.GhostMgr.Instance.Player then return end
    for _, listener in pairs(Blessings.listeners) do listener(buff, isOn) end
end)

function Blessings.Has(buff) return PlayerMediator.GetEntityProp(EntityProp.attr_effect_data) >> buff & 1 == 1 end
