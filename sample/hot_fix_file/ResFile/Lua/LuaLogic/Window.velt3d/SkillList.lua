-- The skills that the character knows.
local skills = require("LuaLogic/Data/Skills")
local rows

function Awake() rows = CopiesOf(firstRow, #SkillMediator.buttons) end

local function fill(row, id)
    local skill = skills[id]
    local function part(name) return row.transform:FindChild(name).gameObject end
    part("Icon"):Get("Image").sprite = Core.SpriteManager.Instance:GetSprite(skill.icon)
    part("Name"):Get("Label").text = skill.mana > 0 and LanguageMnager.Format(95510, skill.name, skill.mana) or skill.name
    part("About"):Get("Label").text = SkillMediator.Describe(id)
end

function OnShow()
    for i, row in ipairs(rows) do
        local id = SkillMediator.GetSkillIdByPos(SkillMediator.buttons[i])
        row:SetActive(skills[id] ~= nil)
        if skills[id] then fill(row, id) end
    end
    UiLoadCompelte()
end
