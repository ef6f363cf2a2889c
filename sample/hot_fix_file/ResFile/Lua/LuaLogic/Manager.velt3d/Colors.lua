-- The colours of texts and widgets, by the numbers of LuaColorEnum.
local colors = {
    [0] = "F5F0E1",   -- white
    [1] = "5FB7E8",   -- blue
    [2] = "7FD0F0",   -- names of friendly people
    [3] = "4A9FE0",   -- good things
    [4] = "B07BE8",   -- rare things
    [5] = "F0A040",   -- legendary things
    [6] = "E8554E",   -- red
    [7] = "F08CB4",   -- pink
    [8] = "7CC95E",   -- green
    [9] = "F2D35C",   -- yellow
    [10] = "F8E3A8",  -- titles
    [11] = "ECE6D8",  -- messages
    [12] = "A9C7B8",  -- hints
    [13] = "F2D35C",  -- cues
    [14] = "BFB8A8",  -- information
    [16] = "F5F0E180",
    [17] = "5FB7E880",
    [18] = "B07BE880",
    [19] = "F0A04080",
    [20] = "E8554E80",
    [21] = "F08CB480",
    [22] = "F2D35C80",
    [30] = "8E8A80",
    [31] = "F5A9C8",
}
local byQuality = {0, 8, 3, 4, 5, 6}            -- of items
local byRank = {5, 4, 3}                        -- the first three; all others are white
local bossHealth = {6, 5, 9, 8, 1, 4}           -- one bar below the other
local byWord = {warn = 6, gain = 8, rare = 4}   -- words in texts of the server

local function parsed(number)
    local code = colors[number] or colors[0]
    local function part(from) return tonumber(code:sub(from, from + 1), 16) / 255 end
    return Core.Color(part(1), part(3), part(5), #code > 6 and part(7) or 1)
end

ColorManager = {}

function ColorManager.GetColor(number)
    local code = colors[number] or colors[0]
    return "#" .. code .. (#code == 6 and "FF" or "")
end
function ColorManager.GetColorX(number) return parsed(number) end
function ColorManager.GetQualityColor(quality) return parsed(byQuality[quality + 1] or 0) end
function ColorManager.GetRankColor(rank) return parsed(byRank[rank] or 0) end
function ColorManager.GetBossHpColor(bar) return parsed(bossHealth[(bar - 1) % #bossHealth + 1]) end

function ColorManager.StringAddColor(text, number)
    return "<color=" .. ColorManager.GetColor(number) .. ">" .. text .. "</color>"
end
function ColorManager.GetItemColorName(name, quality)
    return ColorManager.StringAddColor(name, byQuality[quality + 1] or 0)
end

function ColorManager.hasWordColor(word) return byWord[word] ~= nil end
function ColorManager.WordColorText(word) return byWord[word] or 0 end
