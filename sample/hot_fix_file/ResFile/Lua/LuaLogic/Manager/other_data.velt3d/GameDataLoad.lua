-- The client asks here for whatever the game's tables hold, by the names of these functions. What
-- stands in the tables is changed there, not here.
local query = require("LuaLogic/Manager/other_data/Query")

local actors = require("LuaLogic/Data/Actors")
local items = require("LuaLogic/Data/Items")
local maps = require("LuaLogic/Data/Maps")
local notices = require("LuaLogic/Data/Notices")
local numbers = require("LuaLogic/Data/Numbers")
local skills = require("LuaLogic/Data/Skills")
local sounds = require("LuaLogic/Data/Sounds")
local start = require("LuaLogic/Data/Start")
local windows = require("LuaLogic/Data/Windows")

local function define(name, signature, find) _ENV[name] = query(signature, find) end

-- One column of a table, by the number of its row. Rows without it give no answer.
local function column(name, kind, rows, field)
    define(name, "int -> " .. kind, function(id) return rows[id] and rows[id][field] end)
end

-- A value that is the same for everybody, now.
local function value(name, kind, read) define(name, "-> " .. kind, read) end

-- The scene that the player is in.
local scene = 0
ListenTo("onGameMapChanged", function(new) scene = new end)
local function here(field) return maps[scene] and maps[scene][field] end

-- ---- the client itself ----

define("LuaTimerCallback", "uint -> ", function(now) _G.ServerTime = now end)
define("LuaGC", "-> ", function() collectgarbage() end)
define("OnLowMemory", "-> ", function() collectgarbage() end)
value("onGameVersion", "string", function() return start.version end)
value("GetEncryptKeyCount", "int", function() return #start.keys end)
define("GetEncryptKey", "int -> string", function(index) return start.keys[index] end)

local function list(name, paths)
    local text = table.concat(paths, ";")
    value(name, "string", function() return text end)
end
list("getPreConstResData", start.ahead.always)
list("getPreLoginData", start.ahead.login)
list("getPreGameResData", start.ahead.game)
list("getPreSkillResCommon", start.ahead.skills.all)
list("getPreSkillResZS", start.ahead.skills[1])
list("getPreSkillResFS", start.ahead.skills[2])
list("getPreSkillResDZ", start.ahead.skills[3])
list("getDontUnloadRes", start.stays)

local turn = 0
local function nextOf(all)
    turn = turn + 1
    return all[turn % #all + 1]
end
value("get_loading_images", "string", function() return nextOf(start.pictures) end)
value("get_ramdom_loading_images", "string", function() return nextOf(start.pictures) end)
value("GetLoadingTip", "string", function() return nextOf(start.tips) end)

-- ---- texts ----

define("getNotification", "int -> int string", function(id)
    local notice = notices[id]
    if notice then return notice.kind, notice.text end
end)
define("GetLanguageText", "string -> string", function(key)
    return LanguageMnager.Get(tonumber(key) or 0)
end)
value("GetNeedLineFeed", "bool", function() return false end)

-- Words that nobody wants to read are covered with stars.
local ugly = {"slughead", "mudlicker"}
define("getFilterMask", "string -> string", function(text)
    for _, word in ipairs(ugly) do
        text = text:gsub(word, ("*"):rep(#word))
    end
    return text
end)

-- Amounts on buttons stay short.
define("GetCoinNumValue", "long -> string", function(amount)
    if amount < 100000 then return tostring(amount) end
    if amount < 10000000 then return amount // 1000 .. "k" end
    return amount // 1000000 .. "M"
end)
define("GetExReward", "int int -> bool", function() return true end)

-- ---- scenes ----

define("onGetMapData", "int -> int int string string int int string float float float int string string int int int",
    function(id)
        local map = maps[id]
        if not map then return nil end
        return map.size[1], map.size[2], tostring(id), "", 0, 0, map.name, map.camera.distance,
            map.camera.height, map.camera.far, 0, map.camera.angles, map.sky, 0, 0, 0
    end)
column("onGetMapType", "int", maps, "kind")
column("getMapType", "int", maps, "kind")
column("GetMapPkModel", "bool", maps, "isWild")
column("getMapsSoundsID", "int", maps, "music")
define("onCheckSwitchSceneMode", "int int -> int", function(from, to)
    return from == to and 2 or 1  -- within one scene it goes fast
end)
define("onGetLogLoadNav", "int -> bool", function() return false end)
define("onGetInstanceDisabledSceneEffect", "int -> string string", function(id)
    local off = maps[id] and maps[id].effectOff
    if off then return off[1], off[2] end
end)
define("onGetMapCameraEffectsData", "int -> int", function(id) return maps[id] and 0 end)
define("GetPostProcessingPath", "long -> string", function(id) return maps[id] and maps[id].look end)
define("getUnitNoVisibleLimitCount", "int -> int", function(id)
    return maps[id] and maps[id].alwaysSeen and #maps[id].alwaysSeen or 0
end)
define("getUnitNoVisibleLimitCreateID", "int int -> int", function(id, index)
    return maps[id] and maps[id].alwaysSeen and maps[id].alwaysSeen[index]
end)
value("onGetMapShiquState", "bool", function() return here("picks") == true end)
value("onGetMapGuaJiState", "bool", function() return here("fightsByItself") == true end)
value("gdMapNameShowImage", "string", function() return here("title") or "" end)
define("getDuplicateSafeAreaToMapCameraData", "int int -> int int int int string string string", function(id)
    local flight = maps[id] and maps[id].flight
    if flight then return 0, 0, 0, 0, flight, "", "" end
end)
define("getDuplicateInfoById", "int -> int", function(id) return maps[id] and maps[id].level end)

-- Portals, by their numbers from 1 on.
local function portal(index) return (here("portals") or {})[index] end
value("getMapPortalsSize", "int", function() return #(here("portals") or {}) end)
define("getMapPortalsPosData", "int -> float float", function(index)
    if portal(index) then return portal(index)[1], portal(index)[2] end
end)
define("GetMapPortalShowEffect", "int -> string", function(index) return portal(index) and "" end)
define("GetMapPortalEffectPath", "int -> string string", function(index)
    if portal(index) then return "", "" end
end)
define("CheckTargetMapIdIsSame", "int -> bool", function(index)
    return portal(index) ~= nil and portal(index).to == scene
end)
-- Portals that lead over a gap to a point that cannot be walked to: none so far.
define("GetLeapPortalsRes", "object -> int", function() return 0 end)

-- Places for hunting.
local function spot(index) return (here("spots") or {})[index] end
value("onGetMapGuaJiCountData", "int", function() return #(here("spots") or {}) end)
define("onGetMapGuaJiInfoData", "int -> string int int int int string string string int int", function(index)
    local it = spot(index)
    if not it then return nil end
    return it.name, 0, 0, it.level[1], #it.at, it.reward, "", "", it.level[2], it.monster
end)
define("onGetMapGuaJiInfoPossData", "int int -> float float", function(index, place)
    local at = spot(index) and spot(index).at[place]
    if at then return at[1], at[2] end
end)
value("onGetAllGuaJIMapInfo", "int", function() return 1 end)

-- The world map, from the first scene to the last.
local order = {}
for id in pairs(maps) do order[#order + 1] = id end
table.sort(order)
value("gdWorldMapDataCount", "int", function() return #order end)
define("gdWorldMapDataInfo", "int -> int string string float float int bool int float float string float float "
    .. "float float float float string string", function(index)
        local id = order[index]
        if not id then return nil end
        local map, block = maps[id], maps[id].block
        return id, map.name, block.picture, block.x, block.y, index, false, 0, block.x, block.y, "",
            200, 120, block.x, block.y, block.x, block.y, block.picture .. "_locked", block.picture
    end)

-- Where things are found: tables by name, scenes by id.
local sets = {gdMaps = maps}
local function spotsOf(id) return maps[id] and maps[id].spots or {} end
define("getProp_size", "string int string -> int", function(_, id) return #spotsOf(id) end)
define("GetIntPropVal", "string int string -> int", function(set, id, field)
    local map = sets[set] and sets[set][id]
    return map and map.arrival[field == "defaulty" and 2 or 1]
end)
define("get_prop_subprop", "string int string int string string -> int int", function(_, id, _, index)
    local it = spotsOf(id)[index]
    if it then return it.at[1][1], it.at[1][2] end
end)
define("getProp_GhostMapID", "string int string -> int", function(_, monster)
    for _, id in ipairs(order) do
        for _, it in ipairs(maps[id].spots) do
            if it.monster == monster then return id end
        end
    end
end)
define("getProp_Ghostpos", "string int int string int -> int int", function(_, id, monster)
    for _, it in ipairs(spotsOf(id)) do
        if it.monster == monster then return it.at[1][1], it.at[1][2] end
    end
end)
define("check_monsterinmap", "string int int string -> int", function(_, id, monster)
    for _, it in ipairs(spotsOf(id)) do
        if it.monster == monster then return 1 end
    end
    return 0
end)
-- Stories that begin where the player goes: none so far.
value("GetStoryTriggerDataCount", "int", function() return 0 end)
define("GetStoryTriggerData", "int -> int", function() end)

-- ---- actors ----

local monsters, people, players = actors.monsters, actors.people, actors.players

define("onGetMonsterAnimData", "int int -> int int string int", function(id)
    local monster = monsters[id]
    if monster then return 0, monster.level, monster.model, 0 end
end)
define("GetModelLoadConfig", "int -> float int float int float int bool", function(id)
    local monster = monsters[id]
    if not monster then return nil end
    return monster.radius, 0, monster.turnSpeed, 0, monster.shadow, 0, true
end)
define("onGetMonsterNameData", "whole -> string", function(id) return monsters[id] and monsters[id].name end)
define("onGetMonsterSpecDeathAnim", "int -> int string", function(id)
    local last = monsters[id] and monsters[id].lastMove
    if last then return last.chance, last.clip end
end)
column("onGetMonsterBornEffect", "string", monsters, "birth")
define("GetMonsterSound", "int string -> string", function(id, moment)
    return monsters[id] and monsters[id].sounds[moment]
end)
define("onGetCorpseDissolveData", "int -> int", function(id) return monsters[id] and 1 end)
define("onGetSelectData", "int -> int", function(id) return monsters[id] and monsters[id].isStone and 1 or 0 end)
define("onGetNPCData", "int -> string string", function(id)
    if people[id] then return people[id].name, people[id].title end
end)

define("onGetPlayerRadiusAndHeightData", "int -> float float", function(calling)
    local player = players[calling] or players[1]
    return player.radius, player.height
end)
define("onGetPlayerDeathSoundData", "int -> int", function(calling)
    return (players[calling] or players[1]).deathSound
end)
define("onGetModelInitID", "int -> int int int", function(calling)
    local player = players[calling]
    if player then return player.body, player.left or 0, player.right end
end)
column("onGetPlayerCreateShowPropData", "string", players, "bars")
define("onGetModelValidTransitions", "int int -> string", function() return "" end)
value("CheckCanSetWorldCameraState", "bool", function() return true end)

-- Mounts, by their models.
local mounts = actors.mounts
define("GetHorseModelPath", "whole -> string", function(id) return mounts[id] and mounts[id].model end)
define("GetHorseModelRideScale", "whole -> float", function(id) return mounts[id] and mounts[id].scale end)
define("GetHorseRideAnim", "whole -> int int", function(id)
    if mounts[id] then return mounts[id].idle, mounts[id].run end
end)
define("GetHorseRideJump", "whole -> int", function(id) return mounts[id] and mounts[id].jump end)
define("GetVipFly", "whole -> int", function(level) return level >= 3 and 1 or 0 end)

-- ---- things ----

define("onGetItemAllData",
    "int -> int string int int int bool string string int int int int int string int int int int int int int int string",
    function(id)
        local item = items[id]
        if not item then return nil end
        return id, item.name, 0, item.kind or 0, item.calling or 0, true, item.about, item.icon,
            item.stack or 1, 0, item.price // 4, item.price, item.kind or 0, "", item.kind or 0,
            item.quality or 0, 0, 0, item.level or 0, 0, 0, 0, item.use or ""
    end)
define("OnGetItemLuaNameAndColor", "int -> string int", function(id)
    if items[id] then return items[id].name, items[id].quality or 0 end
end)
value("GetGMItemAllInfo", "string", function()
    local lines = {}
    for id, item in pairs(items) do lines[#lines + 1] = id .. " " .. item.name end
    table.sort(lines)
    return table.concat(lines, "\n")
end)
define("MakeRole", "-> ", function() end)

define("onGetItemModelID", "int -> int", function(id) return items[id] and items[id].model or 0 end)
define("onGetItemModelPath", "int bool -> string", function(model) return actors.models[model] end)
define("onGetItemFlow", "int -> float long float int", function(id)
    local glow = items[id] and items[id].glow
    if glow then return glow.speed, glow.color, glow.strength, 0 end
end)
define("onChangeBindPoint", "int object object -> ", function() end)
define("GetSuitLiuGuagVal", "int -> float float float float float float float", function() end)
value("GetUISuitLiuGuagVal", "int", function() return 0 end)

-- ---- skills ----

for name, field in pairs {
    onGetSkillSearcherTypeData = "search", onGetSkillIsTargetAlliesTypeData = "forFriends",
    onGetSkillMoveAllowedData = "canMove", onGetSkillProtectTimeData = "protect",
    onGetSkillDistanceData = "distance", onGetSkillDatax = "width", onGetSkillDatay = "length",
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
    local reach = monsters[monster] and monsters[monster].radius * 4 or 0
    return skills[id] and skills[id].distance + reach
end)
define("GetSKillCostMp", "int -> int", function(id) return skills[id] and skills[id].mana end)
define("CheckSkillCanUse", "int int bool -> bool", function() return true end)
-- The steps of a cast: as many cells as there are.
function GetSkillUseFunc(arguments)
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

-- ---- fights ----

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

-- ---- quests ----

define("HandleTask", "int bool -> ", function() end)
define("GetTaskQuestData", "int -> int int int int int", function(id)
    local quest = TaskMediator.GetAllTaskListData()[id]
    if quest then return quest.line, quest.state, quest.data_1, quest.data_2, quest.data_3 end
end)
define("GetTaskAcceptAndSubmitType", "int -> int int", function(id)
    if TaskMediator.GetAllTaskListData()[id] then return 0, 0 end
end)

-- ---- windows ----

define("getUIData", "int -> int string", function(id)
    if windows[id] then return windows[id].layer, windows[id].path end
end)
column("GetUIWindodName", "string", windows, "name")
define("GetUIWindodIdx", "string bool -> int", function(name)
    for id, window in pairs(windows) do
        if window.name == name then return id end
    end
end)
define("JudgeUIWindowRes", "string -> int", function(name)
    for _, window in pairs(windows) do
        if window.name == name then return window.parent and 1 or 0 end
    end
    return 0
end)
column("getUIChildData", "string", windows, "path")
-- Whether the back key closes it.
define("CheckPanelInWhiteList", "int -> bool", function(id)
    return windows[id] ~= nil and windows[id].layer > 1
end)
define("getUIDynamicBundle", "int -> string", function() return "" end)
define("getUIDynamicTexture2D", "int -> string", function() return "" end)
define("GetUIControllerData", "int -> int float float", function(id)
    local closes = windows[id] and windows[id].closes  -- by itself, after so many seconds
    if closes then return 1, closes[1], closes[2] end
    return 0, 0, 0
end)
define("CheckSafeArea", "float float -> float float", function(x, width) return x, width end)
value("GetBarrageNum", "int", function() return 3 end)

-- The tabs of a window with several pages.
local function tab(id, index) return windows[id] and windows[id].tabs and windows[id].tabs[index] end
define("getUIContainerCountData", "int -> int", function(id)
    return windows[id] and windows[id].tabs and #windows[id].tabs or 0
end)
define("getUIContainerData", "int int -> string string int string", function(id, index)
    local it = tab(id, index)
    if it then return table.concat(it.panels, "#"), it.name, it.isClosed and 0 or 1, it.icon end
end)
define("GetBaseUIWindowFrameState", "int int -> int", function(id, index)
    return tab(id, index) and (tab(id, index).isClosed and 0 or 1)
end)

-- ---- pictures, effects and sounds ----

define("getFrameAnimData", "int -> int float", function() end)
value("GetEffectIndexCount", "int", function() return 0 end)
define("GetEffectIndexData", "int -> string string string string", function() end)

define("getMapsSoundsPath", "int int -> string", function(id) return sounds[id] and sounds[id].clip end)
define("GetSoundVolRate", "int -> float", function(id) return sounds[id] and (sounds[id].volume or 1) end)
define("GetSoundCoolDown", "int -> float", function(id) return sounds[id] and (sounds[id].again or 0) end)
define("gdSoundData", "int -> float", function(id) return sounds[id] and sounds[id].pause end)
define("CheckSoundState", "string int -> bool", function() return true end)
