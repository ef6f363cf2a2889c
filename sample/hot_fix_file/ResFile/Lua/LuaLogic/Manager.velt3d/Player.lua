-- What the scripts know of the player. The client's PlayerInfoMgr stores what the server sends.
local store = Core.PlayerInfoMgr.Instance

PlayerMediator = {
    listeners = {},  -- by name; windows listen here while they are shown
}

-- ---- one character after the other ----

local starts, current = {}, nil

-- The function sets up what the scripts know of a character. It runs now, and again when another one goes
-- into the world, with a text that stands for him alone. After a lost connection it is still the same.
function ForEachCharacter(start)
    starts[#starts + 1] = start
    start()
end

-- A character of that realm goes into the world.
function PlayerMediator.Begin(realm, pid)
    local id = realm .. ":" .. pid
    if id == current then return end
    current = id
    for _, start in ipairs(starts) do start(id) end
end

ForEachCharacter(function()
    PlayerMediator.combat = {}  -- by the ids of CombatProp
    PlayerMediator.spentGenes = {}
    -- What the windows show: a new character, until the server says more.
    PlayerMediator.state = {
        name = "", calling = 1, level = 1, scene = 1001, coins = 0, gems = 0, boundGems = 0, power = 0,
        skillPoints = 0, health = {120, 120}, spirit = {40, 40}, experience = {0, 100},
    }
end)

function PlayerMediator.Change(news)
    for name, value in pairs(news) do PlayerMediator.state[name] = value end
    for _, listener in pairs(PlayerMediator.listeners) do listener() end
end

function PlayerMediator.GetEntityProp(id) return store:getEntityPAttr(id) end
function PlayerMediator.GetCombatProp(id) return PlayerMediator.combat[id] or 0 end

-- Beyond the highest level players are born again and start anew.
local highest = 370
function PlayerMediator.GetPlayerLvStr(level)
    if level <= highest then return tostring(level) end
    return LanguageMnager.Get(80024) .. level - highest
end

-- Amounts on buttons and bars stay short.
function PlayerMediator.ShortAmount(amount)
    if amount < 100000 then return tostring(amount) end
    if amount < 10000000 then return amount // 1000 .. "k" end
    return amount // 1000000 .. "M"
end

function PlayerMediator.GetGeneDeduction(gene) return PlayerMediator.spentGenes[gene] == true end

-- ---- what the server says ----

local EVENT_UPD_PLAYER_DETAIL_NOTIFY, EVENT_PLAYER_ENTITY_ATTR_CHANGE, EVENT_PLAYER_EXP_UPD = 8002, 11000, 11028
local EVENT_PLAYER_INFO_CHANGED = 11018
-- The dungeon and the companion window listen for them.
local moneyChanges = {Core.InfoChange.DungeonMoney, Core.InfoChange.MoneyChanged}
local bus, Net = Core.EventConnLua.Instance, Core.NetWorkUtils

-- Their names in PlayerMediator.state.
local currencies = {
    [ItemProp.Things_money] = "coins", [ItemProp.Things_diamonds] = "gems", [ItemProp.Things_bindDiamonds] = "boundGems",
}
local attributes = {[EntityProp.attr_combat_data_num] = "power", [EntityProp.attr_skill_sp] = "skillPoints"}

-- What a kill may bring comes with its damage, and is shown when the blow lands, as the client does it with
-- the experience.
function AfterKills(change) Core.AccurateHitMgr.Instance:AfterKills(change) end

-- The store sends no event for a currency: the scripts tell the windows' currency bars. They hear of it
-- before the store does, so listeners read the amount in PlayerMediator.state.
local function changeCurrency(kind, amount)
    if currencies[kind] then PlayerMediator.Change {[currencies[kind]] = amount} end
    bus:PopDataPacket():SetShort(kind):SetInt(amount)
    bus:SendEvent(EVENT_UPD_PLAYER_DETAIL_NOTIFY)
    for _, change in ipairs(currencies[kind] and moneyChanges or {}) do
        bus:PopDataPacket():SetInt(change):SetInt(PlayerMediator.state.coins):SetInt(PlayerMediator.state.gems)
        bus:SendEvent(EVENT_PLAYER_INFO_CHANGED)
    end
end

local function readCurrency()
    local kind, amount = Net.Pop_int16(), Net.Pop_int32()
    AfterKills(function() changeCurrency(kind, amount) end)
end

-- MsgUpdPlayerCapitalNotify
ReadMessage(Core.Msg.MC_Player, 31, readCurrency)

-- MsgUpdPlayerDetailNotify: six numbers, then all currencies.
local mostCurrencies = 64
ReadMessage(Core.Msg.MC_Player, 30, function()
    Net.Pop_int16()
    for _ = 1, 5 do Net.Pop_int32() end
    for _ = 1, math.min(Net.Pop_int16(), mostCurrencies) do readCurrency() end
end)

-- MsgUpdPlayerCombatDataAllNotify: the values with which the player's actor begins.
local mostCombatValues = 64
ReadMessage(Core.Msg.MC_Player, 7, function()
    for id = 1, math.min(Net.Pop_int16(), mostCombatValues) do PlayerMediator.combat[id] = Net.Pop_int32() end
end)

-- MsgUpdPlayerCombatDataNotify
ReadMessage(Core.Msg.MC_Player, 10, function()
    local _, id, value = Net.Pop_int32(), Net.Pop_int16(), Net.Pop_int32()
    PlayerMediator.combat[id] = value
end)

bus:RegistEvent(EVENT_PLAYER_ENTITY_ATTR_CHANGE, "PlayerMediator", function(packet)
    local name = attributes[packet:GetInt(0)]
    if name then PlayerMediator.Change {[name] = packet:GetLong(1)} end
end)

bus:RegistEvent(EVENT_PLAYER_EXP_UPD, "PlayerMediator", function()
    local level, gained, needed = store:getExp()
    PlayerMediator.Change {level = level, experience = {gained, math.max(needed, 1)}}
end)

GuildMediator = {}
ForEachCharacter(function() GuildMediator.name = "" end)
function GuildMediator.GetGuildName() return GuildMediator.name end
