-- The skills that the character knows.
local skills = require("LuaLogic/Data/Skills")
local rows

function Awake() rows = CopiesOf(firstRow, #SkillMediator.buttons) end

-- Returns how much higher than a line of that height the text is.
local function write(row, name, text, lineHeight)
    local label = row.transform:FindChild(name).gameObject
    label:Get("Label").text = text
    return GrowWithText(label, lineHeight) - lineHeight
end

-- Returns the height of the row.
local function fill(row, id)
    local skill = skills[id]
    row.transform:FindChild("Icon").gameObject:Get("Image").sprite = Core.SpriteManager.Instance:GetSprite(skill.icon)
    local more = write(row, "Name", skill.mana > 0 and LanguageMnager.Format(95510, skill.name, skill.mana) or skill.name, 32)
    row.transform:FindChild("About").gameObject:Get("RectTransform").anchoredPosition = Core.Vector2(80, -30.5 - more)
    return 60 + more + write(row, "About", SkillMediator.Describe(id), 24)
end

function OnShow()
    local count, top = 0, 0
    for _, button in ipairs(SkillMediator.buttons) do
        local id = SkillMediator.GetSkillIdByPos(button)
        if skills[id] then
            count = count + 1
            local rect, height = rows[count]:Get("RectTransform"), fill(rows[count], id)
            rect.size, rect.anchoredPosition = Core.Vector2(rect.size.x, height), Core.Vector2(0, -top)
            top = top + height
        end
    end
    ShowRows(content, rows, count)
    UiLoadCompelte()
end
