-- The skills that the character knows.
local skills = require("LuaLogic/Data/Skills")
local rows

function Awake() rows = CopiesOf(firstRow, #SkillMediator.buttons) end

local function fill(row, skill)
    local function part(name) return row.transform:FindChild(name).gameObject end
    part("Icon"):Get("Image").sprite = Core.SpriteManager.Instance:GetSprite(skill.icon)
    part("Name"):Get("Label").text = skill.name
    part("About"):Get("Label").text = LanguageMnager.Format(95510, skill.mana, skill.distance)
end

function OnShow()
    for i, row in ipairs(rows) do
        local skill = skills[SkillMediator.GetSkillIdByPos(SkillMediator.buttons[i])]
        row:SetActive(skill ~= nil)
        if skill then fill(row, skill) end
    end
    UiLoadCompelte()
end
