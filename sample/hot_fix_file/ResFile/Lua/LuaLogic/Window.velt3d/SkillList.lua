-- The skills that the character knows.
local skills = require("LuaLogic/Data/Skills")
local rows

function Awake() rows = CopiesOf(firstRow, 3) end

local function fill(row, skill)
    local function part(name) return row.transform:FindChild(name).gameObject end
    local isBasic = skill.place == SkillProp.skillPositionType_base1
    part("Icon"):Get("Image").sprite =
        Core.SpriteManager.Instance:GetSprite(isBasic and "skill_strike" or "skill_whirl")
    part("Name"):Get("Label").text = skill.name
    part("About"):Get("Label").text = LanguageMnager.Format(95510, skill.mana, skill.distance)
end

function OnShow()
    local known = SkillMediator.GetSkillList({})
    for i, row in ipairs(rows) do
        row:SetActive(known[i] ~= nil)
        if known[i] then fill(row, skills[known[i]]) end
    end
    UiLoadCompelte()
end
