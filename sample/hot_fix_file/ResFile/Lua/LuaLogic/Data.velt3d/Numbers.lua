-- Damage numbers. The client writes ";" and the amount; a style turns these characters into the glyphs
-- of one row of Font/damage (see sample/art/fights.py), and names a clip of FlyNumber_Common.
local written, firstGlyph, glyphsPerRow = ";-0123456789", 0xE000, 16
local rise = "BattleFont_Player"

-- `clips` are for a blow to the right and to the left. `offset` is the box above the target's feet in
-- which a number starts, in the units of widgets.
local function style(row, clips, spread, height, transformedRow)
    return {
        glyphs = firstGlyph + glyphsPerRow * row,
        glyphsTrans = transformedRow and firstGlyph + glyphsPerRow * transformedRow,
        clips = clips,
        offset = {-spread, height, 0, spread, height + 18, 0},
    }
end

local Font, Kind, P = Core.FontType, Core.GhostType, SkillProp
local hero, pet = Kind.GHOST_TYPE_THIS, Kind.GHOST_TYPE_MY_PET
local enemies = {Kind.GHOST_TYPE_MONSTER, Kind.GHOST_TYPE_MG, Kind.GHOST_TYPE_PLAYER}

return {
    written = written,
    directions = 2,
    usual = rise,
    styles = {
        [Font.Normal] = style(0, {"Right", "Left"}, 16, 62, 7),
        [Font.Critical] = style(1, {"Critical", "Critical"}, 34, 56),
        [Font.DOT] = style(2, {rise, rise}, 26, 50),
        [Font.Damage] = style(3, {"Fall", "Fall"}, 14, 56),
        [Font.Miss] = style(4, {rise, rise}, 14, 64),
        [Font.Heal] = style(5, {rise, rise}, 10, 70),
        [Font.Pet] = style(6, {"Right", "Left"}, 20, 34),
    },
    -- Which hits show a number, and in which style. Fights between others show none.
    shown = {
        {by = {hero}, on = enemies, styles = {
            [P.exetype_damage] = Font.Normal, [P.exetype_crit] = Font.Critical,
            [P.exetype_gene_damage] = Font.DOT, [P.exetype_miss] = Font.Miss,
        }},
        {by = {pet}, on = enemies, styles = {[P.exetype_damage] = Font.Pet, [P.exetype_crit] = Font.Pet}},
        {by = enemies, on = {hero}, styles = {
            [P.exetype_damage] = Font.Damage, [P.exetype_crit] = Font.Damage,
            [P.exetype_gene_damage] = Font.Damage, [P.exetype_miss] = Font.Miss,
        }},
        {by = {hero}, on = {hero}, styles = {[P.exetype_addhp] = Font.Heal, [P.exetype_gene_addhp] = Font.Heal}},
    },
}
