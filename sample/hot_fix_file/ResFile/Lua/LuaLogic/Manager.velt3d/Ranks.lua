-- The ranking by level. The client stores what the server sends; here is what its columns mean.
local chart = 1
local rankColumn, levelColumn, callingColumn = 1, 2, 3
local nameColumn, deedColumn = 1, 2
local requestEvent = 20020

-- `answers` counts the parts that have come, so that a window can tell when to read again.
Ranks = {}
ForEachCharacter(function() Ranks.answers = 0 end)
ReadMessage(19, 134, function() Ranks.answers = Ranks.answers + 1 end)

function Ranks.Request()
    local bus = Core.EventConnLua.Instance
    bus:PopDataPacket():SetShort(chart):SetInt(0)
    bus:SendEvent(requestEvent)
end

local function number(entry, column)
    return (Core.ChartDataMgr.Instance:GetChartData(chart, entry.part, entry.id, true, column))
end

local function text(entry, column)
    local _, found = Core.ChartDataMgr.Instance:GetChartData(chart, entry.part, entry.id, false, column)
    return found or ""
end

-- Returns the entries as {part, id, rank}, the best first.
function Ranks.Entries()
    local entries = {}
    if Ranks.answers == 0 then return entries end  -- the client still has those of another character
    for part, ids in pairs(Core.ChartDataMgr.Instance:GetChartData(chart) or {}) do
        for id in pairs(ids) do
            local entry = {part = part, id = id}
            entry.rank = number(entry, rankColumn)
            entries[#entries + 1] = entry
        end
    end
    table.sort(entries, function(a, b) return a.rank < b.rank end)
    return entries
end

-- Returns the name and deed, to be shown, and the level and calling of an entry.
function Ranks.Hero(entry)
    return Core.Markup.Escape(text(entry, nameColumn)), Core.Markup.Escape(text(entry, deedColumn)),
        number(entry, levelColumn), number(entry, callingColumn)
end

-- 0 or less for a player who is not in the ranking.
function Ranks.OwnRank() return Ranks.answers > 0 and Core.ChartDataMgr.Instance:GetSelfRankData(chart) or -1 end
