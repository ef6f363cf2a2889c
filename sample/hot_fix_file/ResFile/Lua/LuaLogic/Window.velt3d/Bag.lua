-- What the player carries: a cell for each place, and what is known of the chosen thing.
local items = require("LuaLogic/Data/Items")

local things = {}
local chosen = 1

local function part(name) return details.transform:FindChild(name).gameObject end

local function tell(thing)
    local item = thing and items[thing.item]
    for _, name in ipairs {"Light", "Icon", "Rule", "Use"} do part(name):SetActive(item ~= nil) end
    part("Name"):Get("Label").text = item and item.name or ""
    part("About"):Get("Label").text = item and item.about or LanguageMnager.Get(95003)
    if not item then return end
    local color = ColorManager.GetQualityColor(item.quality or 0)
    part("Icon"):Get("Image").sprite = Core.SpriteManager.Instance:GetSprite(item.icon)
    part("Name"):Get("Label").color = color
    part("Light"):Get("Image").color = Core.Color(color.r, color.g, color.b, 0.4)
end

local function choose(place)
    chosen = place
    for i, cell in ipairs(cells) do
        cell.transform:FindChild("Chosen").gameObject:SetActive(i == place and things[i] ~= nil)
    end
    tell(things[place])
end

local function show()
    things = ItemMediator.List()
    for i, cell in ipairs(cells) do ItemPrefab.Show(cell, things[i]) end
    coins:Get("Label").text = tostring(PlayerMediator.state.coins)
    choose(things[chosen] and chosen or 1)
end

function Awake()
    cells = CopiesOf(firstCell, ItemMediator.size)
    for i, cell in ipairs(cells) do
        cell:Get("Button"):AddListener(function() choose(i) end)
    end
end

function OnShow()
    PopUp(frame)
    show()
    UiLoadCompelte()
end

function OnClick(button)
    Hear("click")
    if button == "Close" then return CloseWindow(uiNameIdx) end
    local thing = things[chosen]
    AskPlayer(LanguageMnager.Format(95004, items[thing.item].name), function()
        ItemMediator.Use(thing)
        show()
    end)
end
