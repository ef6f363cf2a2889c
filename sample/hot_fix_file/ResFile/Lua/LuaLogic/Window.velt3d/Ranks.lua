-- A long list: each line is a copy of the first one.
local heroes = require("LuaLogic/Data/Heroes")

local medals = {Core.Color(1, 0.8, 0.35, 1), Core.Color(0.85, 0.9, 1, 1), Core.Color(0.95, 0.62, 0.4, 1)}

local function fill(row, place, hero)
    local function part(name) return row.transform:FindChild(name).gameObject end
    part("Place/Text"):Get("Label").text = tostring(place)
    part("Place"):Get("Image").color = medals[place] or Core.Color(0.5, 0.55, 0.65, 1)
    part("Face"):Get("Image").sprite = Core.SpriteManager.Instance:GetSprite("face_" .. hero.calling)
    part("Name"):Get("Label").text = hero.name
    part("Deed"):Get("Label").text = hero.deed
    part("Level"):Get("Label").text = LanguageMnager.Format(81138, hero.level)
end

function Awake()
    for place, row in ipairs(CopiesOf(firstRow, #heroes)) do fill(row, place, heroes[place]) end
end

function OnShow()
    PopUp(frame)
    UiLoadCompelte()
end

function OnClick()
    Hear("click")
    CloseWindow(uiNameIdx)
end
