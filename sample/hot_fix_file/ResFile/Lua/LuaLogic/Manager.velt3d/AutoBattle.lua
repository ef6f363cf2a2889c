-- The scripts' share of the auto battle: the switch, the drops to fetch and room in the bag. And the potions,
-- which the hero drinks by himself also when the player fights by hand.
local items, quests = require("LuaLogic/Data/Items"), require("LuaLogic/Data/Quests")

local EVENT_PLAYER_INFO_CHANGED = 11018
local EVENT_AUTO_BATTLE_STATE_CHANGE_NOTIFY, EVENT_PLAYER_FETCH_ITEM_AUTOMATIC = 13004, 13014
local bus = Core.EventConnLua.Instance
local potion, trophy = 1, 2  -- kinds of items
local sparePlaces = 5  -- trophies are sold when fewer places are free

AutoBattle = {}

function AutoBattle.IsOn() return Core.AutoBattleMgr.Instance.AutoBattleState end

-- In a dungeon the client switches the auto battle on for a player who has not used the stick for a while.
-- Whoever plays by hand there is left in peace, until he switches it on himself or goes elsewhere.
function AutoBattle.SetByHand(isByHand)
    Core.PlayerInfoMgr.Instance:addSceneProp(SceneProp.scene_cancel_guaji, isByHand and 1 or 0)
end

function AutoBattle.Switch(isOn)
    TaskMediator.StopFollowing()
    AutoBattle.SetByHand(not isOn)
    SwitchedOn.work = isOn and SwitchedOn.auto or nil
    Core.ActionFacade.ChangeGuajiState(isOn, true, true, true, nil)
end

-- Without a word, and without ending the player's commands.
function AutoBattle.End()
    if AutoBattle.IsOn() then Core.ActionFacade.ChangeGuajiState(false, false, false, true, nil) end
end

bus:RegistEvent(EVENT_AUTO_BATTLE_STATE_CHANGE_NOTIFY, "AutoBattle", function(packet)
    local isOn = packet:GetBool(0)
    -- Another map or the hero's death has ended it, too.
    if not isOn and SwitchedOn.work == SwitchedOn.auto and SwitchedOn.IsInWorld() then SwitchedOn.work = nil end
    if packet:GetBool(1) then TellPlayer(isOn and 95650 or 95651) end
end)

local function isNeeded(item)
    for id in pairs(TaskMediator.GetAllTaskListData()) do
        if quests[id].item == item then return true end
    end
    return false
end

-- ---- drops ----

local Setting = Core.SystemSettingEnum
local settingOf = {[potion] = Setting.AutoPickRecoveries, [trophy] = Setting.AutoPickOthers}

-- What a quest asks for is picked up in any case.
function ItemMediator.CheckItemFetchSetting(id)
    local item = items[id]
    if not item then return false end
    local isRare = (item.quality or 0) > 2
    local gear = isRare and Setting.AutoPickSuperEquipments or Setting.AutoPickOrdinaryEquipments
    return SystemSettingsManager.IsAutoOn(settingOf[item.kind] or gear) or isNeeded(id)
end

local awaited = {}  -- drops that were announced while their models load

local function fetch(eid)
    awaited[eid] = nil
    bus:PopDataPacket():SetInt(eid)
    bus:SendEvent(EVENT_PLAYER_FETCH_ITEM_AUTOMATIC)
end

-- The player's own drops, as "12#13".
ReadFuncData(FuncProp.EquipBase_SendAutoFetchEids, function(_, _, _, eids)
    for digits in (eids or ""):gmatch("%d%d?%d?%d?%d?") do
        local eid = tonumber(digits)
        if Core.GhostMgr.Instance:GetGhostByID(eid) then fetch(eid) else awaited[eid] = true end
    end
end)
ListenTo("onGhostAppear", function(ghost)
    if ghost and awaited[ghost.EID] then fetch(ghost.EID) end
end)
ListenTo("onGameMapChanged", function() awaited = {} end)

-- What lay there unwanted may be wanted now.
function AutoBattle.LookForDrops()
    for _, drop in ipairs(Core.GhostMgr.Instance:GetGhostsByType(Core.GhostType.GHOST_TYPE_MAP_ITEM) or {}) do
        fetch(drop.EID)
    end
end

-- ---- potions and the bag ----

local Vitals, settings = Core.BasicInfoFacade, Core.AutoCheckerStatus
local awaitsBlow = false

-- Against a blow that is on its way he drinks as soon as it lands: the player sees what it does.
local function heal()
    local player = Core.GhostMgr.Instance.Player
    local health, enough = Vitals.GetRealHp(player), settings.AutoUseHPRecovery * Vitals.GetMaxHp(player)
    local isHurt = health > 0 and health < enough
    awaitsBlow = isHurt and Vitals.GetCacheHp(player) >= enough
    if isHurt and not awaitsBlow then Potions.Drink(Potions.oil) end
end
bus:RegistEvent(EVENT_PLAYER_INFO_CHANGED, "AutoBattle", function(packet)
    if awaitsBlow and packet:GetInt(0) == Core.InfoChange.HealthChanged then heal() end
end)

function AutoBattle.Recover()
    heal()
    local player = Core.GhostMgr.Instance.Player
    if Vitals.GetRealMp(player) < settings.AutoUseMPRecovery * Vitals.GetMaxMp(player) then Potions.Drink(Potions.tea) end
end

-- Sells a few stacks of plain trophies when the bag is nearly full.
function AutoBattle.MakeRoom()
    if ItemMediator.CheckBagCanAddItem(sparePlaces) then return end
    local sold = 0
    for _, thing in ipairs(ItemMediator.List()) do
        local item = items[thing.item]
        if sold < sparePlaces and item.kind == trophy and (item.quality or 0) < 2 and not isNeeded(thing.item) then
            ItemMediator.Sell(thing)
            sold = sold + 1
        end
    end
end
