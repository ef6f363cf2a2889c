-- The numbers that fly up when somebody is hit, a style for each kind of hit. What the client writes
-- is drawn with other characters where a style's font keeps its pictures under these.
local written = ";-0123456789"

local function style(font, low, high)
    return {font = font, written = written, drawn = written, offset = {0, low, 0, 0, high, 0}}
end

return {
    directions = 8,
    usual = "BattleFont_Player",
    styles = {
        style("BattleFont_Player", 2, 2.6),
        style("BattleFont_Crt", 2.2, 3),
        style("BattleFont_Hit", 2, 2.6),
        style("BattleFont_Miss", 2, 2.4),
        style("BattleFont_Heal", 2.2, 3),
    },
}
