-- The texts of the game in the player's language.
local Features = require("LuaLogic/Define/Features")

-- A new language is a line here, by its two letters, and one flat table of texts, such as
-- LuaLogic/Language/de: return {[95001] = "Tasche", [95002] = "Benutzen"}. Texts that it lacks stay English.
local languages = {
    en = "LuaLogic/Language/en",
}

local english = require(languages.en)
local code = Core.Device.Language():sub(1, 2)
local texts = english
if languages[code] and code ~= "en" then
    Features.Try(function() texts = setmetatable(require(languages[code]), {__index = english}) end)
end

LanguageMnager = {}

function LanguageMnager.Get(id) return texts[id] or "" end

-- Fills {0}, {1} ... of a text. Numbers take forms, as in {0:00}.
function LanguageMnager.Format(id, ...) return Core.LocalizedText.Fill(LanguageMnager.Get(id), {...}) end

-- Where the icons of the main window stand, for what flies towards them: pixels from its middle.
local icons = {
    bag = {560, -300},
    map = {560, 300},
    skills = {420, -300},
}

function LanguageMnager.GetItemPosByName(name)
    local place = icons[name] or {0, 0}
    return Core.Vector2(place[1], place[2])
end
