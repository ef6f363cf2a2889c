-- The player's settings for the automatic battle: texts by their numbers, kept on the device.
local key = "auto_battle"
local settings = {}
for number, text in Core.Preferences.GetString(key):gmatch("(%d+)=([^;]*)") do
    settings[tonumber(number)] = text
end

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

-- The graphics quality: the stored one, or on the first start the one that suits the renderer.
function SystemSettingsManager.ApplyPerformance()
    local performance = 105
    local recommended = 2 * Core.Quality.Recommended() + 1  -- the setting counts 1, 3, 5
    Core.SystemSetting.SetSystemPerformance(Core.SystemSetting.GetInt(performance, false, recommended))
end

-- ---- the options of the settings window: each can be read, and set with immediate effect ----

local store = Core.SystemSetting
local function sound() return Core.SoundManager.Instance end

local function quality(performance)
    return {
        get = function() return store.GetInt(105, false) == performance end,
        set = function(isChosen)
            if not isChosen then return end
            store.SetSystemPerformance(performance)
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

-- The store says what is hidden from a character; the window says what is shown.
local function shown(number, block, takesNumber)
    return {
        isOfCharacter = true,
        get = function() return store.GetInt(number, true) ~= 1 end,
        set = function(isShown)
            if takesNumber then block(isShown and 0 or 1) else block(not isShown) end
        end,
    }
end

-- Without their effects, too: circles and lightning would come from nowhere.
local function blockPlayers(isBlocked)
    store.ConfigBlockOtherPlayers(isBlocked)
    Core.PlayerInfoMgr.Instance:setEntityAttr(EntityProp.player_no_show_skill_eff, isBlocked and 1 or 0)
end

SystemSettingsManager.options = {
    Low = quality(1),
    Middle = quality(3),
    High = quality(5),
    Music = switch(101, function(isOn) sound():RefBgmSet(isOn) end),
    Effects = switch(102, function(isOn) sound():RefSoundSet(isOn) end),
    MusicVolume = volume(103, function(value) sound():ChangeBgmValue(value) end),
    EffectsVolume = volume(104, function(value) sound().volume = value end),
    Players = shown(108, blockPlayers),
    Monsters = shown(109, store.ConfigBlockSmallMonsters),
    Pets = shown(111, store.ConfigBlockOtherPets, true),
    Wings = shown(112, store.ConfigBlockOtherWings, true),
    Titles = shown(113, store.ConfigBlockOtherHeadTitle, true),
    Guilds = shown(114, store.ConfigBlockOtherGuildName, true),
    Joystick = {get = function() return store.GetInt(110, false, 1) == 1 end, set = store.SetJoystack},
}

-- The client does not load the joystick's option or those of a character by itself. They are applied
-- when the HUD is first ready.
local EVENT_LOGOUT_GAME, EVENT_UI_PANEL_STATE_CHANGED = 3, 14004
local isApplied = false
Core.EventConnLua.Instance:RegistEvent(EVENT_LOGOUT_GAME, "Settings", function() isApplied = false end)
Core.EventConnLua.Instance:RegistEvent(EVENT_UI_PANEL_STATE_CHANGED, "Settings", function(packet)
    if isApplied or packet:GetInt(0) ~= 2 or not packet:GetBool(1) then return end
    isApplied = true
    for name, option in pairs(SystemSettingsManager.options) do
        if option.isOfCharacter or name == "Joystick" then option.set(option.get()) end
    end
end)
