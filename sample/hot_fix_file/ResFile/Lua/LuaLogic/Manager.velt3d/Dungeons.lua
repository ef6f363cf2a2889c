-- What belongs to dungeons: their HUD, the countdown before a boss, and pointers to the other players.
-- And the hunts, which are the sample's daily activities.
local maps, monsters = require("LuaLogic/Data/Maps"), require("LuaLogic/Data/Actors").monsters

local DUNGEON, IN_GAME = 2, 4
local EVENT_FUNC_DATA_RESPONSE, EVENT_MSG_GUILD_LEAGUE_PRE_TIME = 13012, 13032
local hud = 29
local windows, bus = Core.UIMgr.Instance, Core.EventConnLua.Instance

Dungeons = {all = {}, hunts = {}}  -- their scene ids, and the monsters that live somewhere, in order
local homeOf = {}                  -- the first scene of each monster
local levelOf = {}                 -- the lowest level for which it is worth hunting

for id, map in pairs(maps) do
    if map.kind == DUNGEON then table.insert(Dungeons.all, id) end
    for _, spot in ipairs(map.spots) do
        homeOf[spot.monster] = math.min(homeOf[spot.monster] or id, id)
        levelOf[spot.monster] = math.min(levelOf[spot.monster] or spot.level[1], spot.level[1])
    end
end
for id in pairs(homeOf) do table.insert(Dungeons.hunts, id) end
table.sort(Dungeons.all)
table.sort(Dungeons.hunts)

function Dungeons.FlyTo(scene)
    if not Downloads.HasScene(scene) then return TellPlayer(95810, maps[scene].name) end
    AskPlayer(LanguageMnager.Format(97114, maps[scene].name), 97118, function()
        Core.WorldMapPanelUI.SendServerMessage(FuncProp.FlyToMap, scene)
    end)
end

-- A player who flies elsewhere has given up his way, which would lead him back through the next portal.
bus:RegistEvent(EVENT_FUNC_DATA_RESPONSE, "Dungeons", function(packet)
    if packet:GetShort(0) ~= FuncProp.FlyToMap or packet:GetInt(1) ~= 0 then return end
    TaskMediator.StopFollowing()
    Core.ActionFacade.Super_StopCmd(true)
end)

-- The main window calls these two.
function Dungeons.ShowPanel()
    local map, player = maps[Core.GameSceneManager.Instance.SceneId], Core.GhostMgr.Instance.Player
    local isInside = map ~= nil and map.kind == DUNGEON
    if player then player.gameObject:GetOrAddComponent("LookAtOtherPlayer"):Init(isInside and "UI/Pointer" or "") end
    if isInside then windows:PushUIEx(hud, Core.UIWindowShowMode.NoNeedBack, {}) end
end

function Dungeons.HidePanel()
    if windows:GetUIStateEx(hud) then CloseWindow(hud) end
end

local EVENT_LOGOUT_GAME = 3
local hasCounted = false  -- in this visit of the scene
local function endVisit() hasCounted = false end
ListenTo("onGameMapChanged", endVisit)
bus:RegistEvent(EVENT_LOGOUT_GAME, "Dungeons", endVisit)

-- Starts the countdown that the server has announced for this scene, if any, once.
function Dungeons.CountDown()
    if hasCounted then return end
    hasCounted = true
    local seconds = Core.PlayerInfoMgr.Instance:getSceneProp(SceneProp.scene_count_down)
    if seconds <= 0 or Core.GameStateMgr.getStateInt() ~= IN_GAME then return end
    OpenWindow("GuildDuplicatePreTime")
    bus:PopDataPacket():SetInt(seconds):SetBool(false)
    bus:SendEvent(EVENT_MSG_GUILD_LEAGUE_PRE_TIME)
end

DailyDataManager = {}

-- A hunt has the id of its monster.
function DailyDataManager.GetDailyTaskDataById(id)
    local monster, map = monsters[id], maps[homeOf[id]]
    if not (monster and map) then return nil end
    local drops = {}
    for i, drop in ipairs(monster.drops) do drops[i] = drop[1] end
    return {
        name = monster.name, requirelvl = levelOf[id], mainReward = table.concat(drops, ";"), place = map,
        desc1 = LanguageMnager.Get(97116),
        desc2 = LanguageMnager.Format(97117, map.name, monster.experience, monster.money),
    }
end
