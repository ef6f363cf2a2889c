-- The player's settings for the automatic battle: texts by their numbers, kept on the device for each character.
-- The client holds on to this table.
local settings, key = {}, nil

ForEachCharacter(function(id)
    local shared = "auto_battle"  -- of all who have not changed anything yet
    key = id and shared .. " " .. id or shared
    local stored = Core.Preferences.GetString(key)
    if stored == "" then stored = Core.Preferences.GetString(shared) end
    for number in pairs(settings) do settings[number] = nil end
    for number, text in stored:gmatch("(%d+)=([^;]*)") do settings[tonumber(number)] = text end
end)

SystemSettingsManager = {}

function SystemSettingsManager.GetSystemSettingsConfigDataTable() return settings end
function SystemSettingsManager.SetSystemSettingsConfigDataTable(table) settings = table end
function SystemSettingsManager.GetSystemSettingsConfigData(number) return settings[number] or "" end
function SystemSettingsManager.SetSystemSettingsConfigData(number, text) settings[number] = text end

function SystemSettingsManager.saveAutoBattleSettingsConfigData()
    local parts = {}
    for number, text in pairs(settings) do parts[#parts + 1] = number .. "=" .. text end
    table.sort(parts)
    Core.Preferences.SetString(key, table.concat(parts, ";"))
end

local store = Core.SystemSetting
local performance = 105  -- the setting of the graphics quality: 1, 3 or 5

-- Beside a stored quality, when the trial has chosen it. Without this mark it was the player.
local trialMark = "quality_by_trial"

function SystemSettingsManager.StorePerformance(value, isByTrial)
    store.SetSystemPerformance(value)
    if isByTrial then Core.Preferences.SetInt(trialMark, 1) else Core.Preferences.Delete(trialMark) end
end

function SystemSettingsManager.IsPerformanceByTrial()
    return store.Haskey(performance, false) and Core.Preferences.GetInt(trialMark) == 1
end

-- Changes the quality without storing it: it is not the player's choice.
function SystemSettingsManager.ShowPerformance(value)
    store.SetSystemPerformance(value)
    store.DeleteKey(performance, false)
end

-- The stored quality. Until there is one, the client's own holds; see Performance.lua.
function SystemSettingsManager.ApplyPerformance()
    if store.Haskey(performance, false) then
        store.SetSystemPerformance(store.GetInt(performance, false))
    else
        SystemSettingsManager.ShowPerformance(2 * Core.Quality.Level() + 1)
    end
end

-- ---- the options of the settings window: each can be read, and set with immediate effect ----

local function sound() return Core.SoundManager.Instance end

local function quality(value)
    return {
        get = function() return Core.Quality.Level() == value // 2 end,
        set = function(isChosen)
            if not isChosen then return end
            SystemSettingsManager.StorePerformance(value, false)
            Core.Global.Instance:SetWorldCameraState(true)  -- so that the player sees the difference
        end,
    }
end

local function switch(number, apply)
    return {
        get = function() return store.GetInt(number, false, 1) == 1 end,
        set = function(isOn)
            store.SetInt(number, isOn and 1 or 0, false)
            apply(isOn)
        end,
    }
end

local function volume(number, apply)
    return {
        get = function() return store.GetFloat(number, false, 0.5) end,
        set = function(value)
            store.SetFloat(number, value, false)
            apply(value)
        end,
    }
end

-- An option that each character has for himself. The store holds numbers: `read` makes the control's value
-- of one, and `write` does the opposite.
local function ofCharacter(number, apply, read, write, default)
    local function stored() return store.GetInt(number, true, default and default() or 0) end
    return {
        get = function() return read(stored()) end,
        set = function(value) apply(write(value)) end,
        load = function()
            local isChosen = store.Haskey(number, true)
            apply(stored())
            if not isChosen then store.DeleteKey(number, true) end  -- its default may change
        end,
    }
end

-- The store says what is hidden from a character; the window says what is shown.
local function shown(number, apply)
    return ofCharacter(number, apply, function(hides) return hides ~= 1 end, function(isShown) return isShown and 0 or 1 end)
end

-- Without their effects, too: circles and lightning would come from nowhere.
local function blockPlayers(hides)
    store.ConfigBlockOtherPlayers(hides == 1)
    Core.PlayerInfoMgr.Instance:setEntityAttr(EntityProp.player_no_show_skill_eff, hides)
end

local function blockHealthWarning(hides)
    store.ConfigBlockLowHpWarning(hides)
    PlayerMediator.Change {}  -- the HUD looks again
end

local function whole(value) return math.floor(value + 0.5) end

local smooth = ofCharacter(117, store.ConfigMaxFps,
    function(frames) return frames >= 60 end,
    function(isSmooth) return isSmooth and 60 or 30 end,
    function() return store.GetInt(117, false, 30) end)
local mostPlayers = ofCharacter(118, store.ConfigMaxPlayerInScreen, whole, whole, function() return 20 end)
function mostPlayers.caption(count) return LanguageMnager.Format(95585, whole(count)) end

-- ---- the options of the automatic battle ----

local auto = Core.SystemSettingEnum

local function setAuto(number, text)
    SystemSettingsManager.SetSystemSettingsConfigData(number, text)
    SystemSettingsManager.saveAutoBattleSettingsConfigData()
end

-- Switches are on until the player says no.
function SystemSettingsManager.IsAutoOn(number) return settings[number] ~= "0" end

local function autoSwitch(number)
    return {
        get = function() return SystemSettingsManager.IsAutoOn(number) end,
        set = function(isOn)
            setAuto(number, isOn and "1" or "0")
            AutoBattle.LookForDrops()
        end,
    }
end

-- A part of the maximum, which the slider counts in steps of 5 %.
local function autoLimit(number, current, text, never)
    return {
        get = function() return whole(Core.AutoCheckerStatus[current] * 20) end,
        set = function(steps) setAuto(number, ("%.2f"):format(steps / 20)) end,
        caption = function(steps) return LanguageMnager.Format(steps > 0 and text or never, whole(steps * 5)) end,
    }
end

-- The HUD follows a turned device until the player says no. The client counts a missing number as a no.
if not store.Haskey(120, false) then store.SetInt(120, 1, false) end

SystemSettingsManager.options = {
    Low = quality(1),
    Middle = quality(3),
    High = quality(5),
    Smooth = smooth,
    Music = switch(101, function(isOn) sound():RefBgmSet(isOn) end),
    Effects = switch(102, function(isOn) sound():RefSoundSet(isOn) end),
    MusicVolume = volume(103, function(value) sound():ChangeBgmValue(value) end),
    EffectsVolume = volume(104, function(value) sound().volume = value end),
    Players = shown(108, blockPlayers),
    MostPlayers = mostPlayers,
    Monsters = shown(109, function(hides) store.ConfigBlockSmallMonsters(hides == 1) end),
    Pets = shown(111, store.ConfigBlockOtherPets),
    Wings = shown(112, store.ConfigBlockOtherWings),
    Titles = shown(113, store.ConfigBlockOtherHeadTitle),
    Guilds = shown(114, store.ConfigBlockOtherGuildName),
    BossEffects = shown(115, store.ConfigBlockBossSkillEff),
    HealthWarning = shown(116, blockHealthWarning),
    Joystick = {get = function() return store.GetInt(110, false, 1) == 1 end, set = store.SetJoystack},
    Orientation = {
        get = function() return store.GetInt(120, false) == 1 end,
        set = function(isFollowed)
            store.SetInt(120, isFollowed and 1 or 0, false)
            Core.UIRootManager.Instance.FirstUI:Get("DrawSafeArea"):UpdateSafeAreaRange()
        end,
    },
    AutoHealth = autoLimit(auto.AutoUseHPRecovery, "AutoUseHPRecovery", 95590, 95591),
    AutoSpirit = autoLimit(auto.AutoUseMPRecovery, "AutoUseMPRecovery", 95592, 95593),
    AutoPotions = autoSwitch(auto.AutoPickRecoveries),
    AutoTrophies = autoSwitch(auto.AutoPickOthers),
    AutoGear = autoSwitch(auto.AutoPickOrdinaryEquipments),
    AutoRareGear = autoSwitch(auto.AutoPickSuperEquipments),
    AutoSell = autoSwitch(auto.EnableAutoSell),
}

-- The client loads neither the options of a character nor the joystick's. Some hang on the hero's attributes,
-- which end with each connection, so they are applied whenever he appears.
ListenTo("onGhostAppear", function(ghost)
    if ghost.EID ~= Core.GhostMgr.PlayerEid then return end
    store.SetJoystack(SystemSettingsManager.options.Joystick.get())
    for _, option in pairs(SystemSettingsManager.options) do
        if option.load then option.load() end
    end
end)
