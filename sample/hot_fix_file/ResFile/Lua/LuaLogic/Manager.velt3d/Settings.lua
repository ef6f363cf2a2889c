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
