-- The player's team, as the server tells it.
local Net = Core.NetWorkUtils
local maps = require("LuaLogic/Data/Maps")

local members     -- {pid, name, level, isLeader, ...}, in the server's order
local applicants  -- who wants to come along
local target, isMatching
ForEachCharacter(function()
    members, applicants = {}, {}
    target, isMatching = {map = 0, lowest = 0, highest = 0}, false
end)

local function readMember()
    return {
        pid = Net.Pop_int64(), name = Net.Pop_string(), isLeader = Net.Pop_int16() == 1,
        state = Net.Pop_int16(), job = Net.Pop_int16(), gender = Net.Pop_int16(),
        level = Net.Pop_int16(), rebirth = Net.Pop_int16(), scene = Net.Pop_int32(),
        face = Net.Pop_int16(),
    }
end

local function placeOf(pid)
    for i, member in ipairs(members) do
        if member.pid == pid then return i end
    end
end

ReadMessage(17, 20, function()  -- the whole team
    target = {map = Net.Pop_int32(), lowest = Net.Pop_int16(), highest = Net.Pop_int16()}
    Net.Pop_int16()
    members = {}
    for i = 1, Net.Pop_uint16() do members[i] = readMember() end
end)
ReadMessage(17, 21, function()  -- one has come, or changed
    local member = readMember()
    members[placeOf(member.pid) or #members + 1] = member
end)
ReadMessage(17, 22, function()  -- one has left
    local place = placeOf(Net.Pop_int64())
    if place then table.remove(members, place) end
end)

TeamMediator = {self = 0}  -- the player's own id

function TeamMediator.GetAllMemberInfoOfIndex() return members end
function TeamMediator.GetLeaderID()
    for _, member in ipairs(members) do
        if member.isLeader then return member.pid end
    end
    return 0
end
function TeamMediator.IsLeader(pid) return pid ~= 0 and TeamMediator.GetLeaderID() == pid end
function TeamMediator.CheckSelfIsLeader() return TeamMediator.IsLeader(TeamMediator.self) end
function TeamMediator.CheckHasTeam() return #members > 0 end
function TeamMediator.CheckHasApply() return #applicants > 0 end
function TeamMediator.CheckMatching() return isMatching end
function TeamMediator.GetMapID() return target.map end
function TeamMediator.GetMapName()
    return maps[target.map] and maps[target.map].name or LanguageMnager.Get(89819)
end
function TeamMediator.GetMinLvl() return target.lowest end
function TeamMediator.GetMaxLvl() return target.highest end

function TeamMediator.CreateTeam(map, lowest, highest)
    SendMessage(17, 14, "int32", map, "int16", lowest, "int16", highest)
end
function TeamMediator.InviteRequest(pid) SendMessage(17, 1, "int64", pid) end
function TeamMediator.JoinRequest(pid) SendMessage(17, 3, "int64", pid) end
function TeamMediator.QuitTeam() SendMessage(17, 5) end
function TeamMediator.CancelMatching()
    isMatching = false
    SendMessage(17, 43)
end

-- A row per member below the given place: "Member1", "Member2", ...
TeamStatePrefab = {}

local function each(place, show)
    for i = 1, 5 do
        local row = place:FindChild("Member" .. i)
        if row then row.gameObject:SetActive(show and members[i] ~= nil) end
    end
    return ""
end
function TeamStatePrefab.InitPrefabe(place) return each(place, true) end
function TeamStatePrefab.ClearPrefabe(place) return each(place, false) end
