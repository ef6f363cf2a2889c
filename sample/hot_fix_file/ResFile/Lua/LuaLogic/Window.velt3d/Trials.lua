-- The dungeons, to travel there, and the hunts, to read about them.
local maps, monsters = require("LuaLogic/Data/Maps"), require("LuaLogic/Data/Actors").monsters

local EVENT_FUNC_DATA_RESPONSE, ALL_DAY = 13012, 0
local bus = Core.EventConnLua.Instance

local function part(path) return gameObject.transform:Child(0):FindChild(path).gameObject end

local function onResponse(packet)
    if packet:GetShort(0) ~= FuncProp.FlyToMap then return end
    if packet:GetInt(1) ~= 0 then return TellError(packet:GetInt(1)) end
    CloseWindow(uiNameIdx)
end

function Awake()
    WriteTexts(gameObject, {
        ["Frame/Title/Text"] = 97110, ["Frame/Tabs/Tab1/Text"] = 97111,
        ["Frame/Tabs/Tab2/Text"] = 97112,
    })
    local lines = math.max(#Dungeons.all, (#monsters + 1) // 2)
    part(""):Get("RectTransform").sizeDelta = Core.Vector2(860, 232 + 90 * lines)
    for i, row in ipairs(RowsOf(part("Dungeons/Row"), #Dungeons.all, 1)) do
        local map = maps[Dungeons.all[i]]
        FillRow(row, map.block.picture, map.name, LanguageMnager.Format(97113, map.level, map.spots[1].name))
        row:Get("Button"):AddListener(function() Dungeons.FlyTo(Dungeons.all[i]) end)
    end
    for id, row in ipairs(RowsOf(part("Hunts/Row"), #monsters, 2)) do
        local hunt = DailyDataManager.GetDailyTaskDataById(id)
        FillRow(row, "skill_claw", hunt.name, hunt.place.name)
        row:Get("Button"):AddListener(function() OpenWindow("DailyActivityInfoPanel", id, ALL_DAY) end)
    end
end

function OnShow()
    PopUp(part(""))
    bus:RegistEvent(EVENT_FUNC_DATA_RESPONSE, "Trials", onResponse)
    UiLoadCompelte()
end

function OnHide() bus:RemoveEvent(EVENT_FUNC_DATA_RESPONSE, "Trials", onResponse) end
