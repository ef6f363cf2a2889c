-- The dungeons, to travel there, and the hunts, to read about them.
local maps = require("LuaLogic/Data/Maps")

local EVENT_FUNC_DATA_RESPONSE, ALL_DAY = 13012, 0
local bus = Core.EventConnLua.Instance
local mostLines = 3  -- that are seen at once; the others can be scrolled to
local lists = {}

local function part(path) return gameObject.transform:Child(0):FindChild(path).gameObject end

local function onResponse(packet)
    if packet:GetShort(0) ~= FuncProp.FlyToMap then return end
    if packet:GetInt(1) ~= 0 then return TellError(packet:GetInt(1)) end
    CloseWindow(uiNameIdx)
end

-- Makes a tab's list: `fill` gets each row and its entry when the window opens, `open` the entry that was tapped.
local function makeList(name, entries, columns, fill, open)
    local content = part(name .. "/List/View/Content")
    local rows = RowsOf(part(name .. "/List/View/Content/Row"), #entries, columns)
    for i, entry in ipairs(entries) do
        rows[i]:Get("Button"):AddListener(function() open(entry) end)
    end
    lists[name] = {content = content, rows = rows, entries = entries, fill = fill}
end

local function isClosed(scene) return PlayerMediator.state.level < maps[scene].level end

function Awake()
    WriteTexts(gameObject, {
        ["Frame/Title/Text"] = 97110, ["Frame/Tabs/Tab1/Text"] = 97111,
        ["Frame/Tabs/Tab2/Text"] = 97112,
    })
    local lines = math.min(math.max(1, #Dungeons.all, (#Dungeons.hunts + 1) // 2), mostLines)
    part(""):Get("RectTransform").sizeDelta = Core.Vector2(860, 222 + 90 * lines)
    makeList("Dungeons", Dungeons.all, 1, function(row, scene)
        local map, isLocked = maps[scene], isClosed(scene)
        local about = map.spots[1] and LanguageMnager.Format(97113, map.level, map.spots[1].name)
            or LanguageMnager.Format(81138, map.level)
        FillRow(row, map.block.picture .. (isLocked and "_locked" or ""), map.name, about)
        row.transform:FindChild("Lock").gameObject:SetActive(isLocked)
    end, function(scene)
        if isClosed(scene) then return TellPlayer(84073, maps[scene].level) end
        Dungeons.FlyTo(scene)
    end)
    makeList("Hunts", Dungeons.hunts, 2, function(row, id)
        local hunt = DailyDataManager.GetDailyTaskDataById(id)
        FillRow(row, "skill_claw", hunt.name, hunt.place.name)
    end, function(id) OpenWindow("DailyActivityInfoPanel", id, ALL_DAY) end)
end

function OnShow()
    PopUp(part(""))
    for _, list in pairs(lists) do
        for i, entry in ipairs(list.entries) do list.fill(list.rows[i], entry) end
        ShowRows(list.content, list.rows, #list.entries)
    end
    bus:RegistEvent(EVENT_FUNC_DATA_RESPONSE, "Trials", onResponse)
    UiLoadCompelte()
end

function OnHide() bus:RemoveEvent(EVENT_FUNC_DATA_RESPONSE, "Trials", onResponse) end
