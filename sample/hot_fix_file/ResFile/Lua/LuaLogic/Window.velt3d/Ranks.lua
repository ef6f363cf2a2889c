-- The ranking: hundreds of entries in a recycling grid of a few rows.
local poolSize = 8  -- what the view shows, and two more
local medals = {Core.Color(1, 0.8, 0.35, 1), Core.Color(0.85, 0.9, 1, 1), Core.Color(0.95, 0.62, 0.4, 1)}

local rows
local entries = {}
local chosen       -- the id of the selected entry
local answersSeen

local function part(row, name) return row.transform:FindChild(name).gameObject end

-- The grid names each row by its index, from 0.
local function entryOf(row) return entries[(tonumber(row.name) or -1) + 1] end

local function showChosen(row)
    local entry = entryOf(row)
    part(row, "Chosen"):SetActive(entry ~= nil and entry.id == chosen)
end

local function choose(row)
    Hear("click")
    chosen = entryOf(row).id
    for _, each in ipairs(rows) do showChosen(each) end
end

-- The grid calls it for each row that takes another index.
function FillRow(row)
    local entry = entryOf(row)
    -- A list shorter than the pool is asked for one index past its end.
    row.transform.localScale = entry and Core.Vector3(1, 1, 1) or Core.Vector3(0, 1, 0)
    if not entry then return end
    local name, deed, level, calling = Ranks.Hero(entry)
    local medal = medals[entry.rank]
    part(row, "Medal"):SetActive(medal ~= nil)
    if medal then part(row, "Medal"):Get("Image").color = medal end
    part(row, "Place"):Get("Label").text = tostring(entry.rank)
    part(row, "Face"):Get("Image").sprite = Core.SpriteManager.Instance:GetSprite("face_" .. calling)
    part(row, "Name"):Get("Label").text = name
    part(row, "Deed"):Get("Label").text = deed
    part(row, "Level"):Get("Label").text = LanguageMnager.Format(81138, level)
    showChosen(row)
end

local function show(stays)
    local isNew = answersSeen ~= Ranks.answers
    answersSeen = Ranks.answers
    if isNew then entries = Ranks.Entries() end
    waiting:SetActive(Ranks.answers == 0)
    local own = Ranks.OwnRank()
    ownRank:Get("Label").text = own > 0 and LanguageMnager.Format(95012, own)
        or own == 0 and LanguageMnager.Get(95013) or ""
    FillList(content, #entries, stays)
end

function Awake()
    rows = CopiesOf(firstRow, poolSize)
    for _, row in ipairs(rows) do row:Get("ActivityButton").action = choose end
end

function OnShow()
    Core.Global.Instance:SetWorldCameraState(false)
    PopUp(frame)
    chosen = nil
    Ranks.Request()
    show()
    UiLoadCompelte()
end

OnHide = UncoverWorld

function Update()
    if answersSeen and answersSeen ~= Ranks.answers then show(true) end
end

function OnClick()
    Hear("click")
    CloseWindow(uiNameIdx)
end
