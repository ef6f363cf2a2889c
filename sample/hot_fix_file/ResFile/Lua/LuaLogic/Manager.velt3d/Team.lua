-- The player's team, as the server tells it.
local maps = require("LuaLogic/Data/Maps")

local team = {
    members = {},   -- {pid, name, level}, the leader first
    applicants = {},
    map = 0,        -- where it is headed, and for which levels
    lowest = 0,
    highest = 0,
    isMatching = false,
}

TeamMediator = {team = team, self = 0}  -- self: the player's own id

-- Requests go out as soon as somebody connects this to the server.
function TeamMediator.Send() end

function TeamMediator.GetAllMemberInfoOfIndex() return team.members end
function TeamMediator.GetLeaderID() return team.members[1] and team.members[1].pid or 0 end
function TeamMediator.IsLeader(pid) return #team.members > 0 and TeamMediator.GetLeaderID() == pid end
function TeamMediator.CheckSelfIsLeader() return TeamMediator.IsLeader(TeamMediator.self) end
function TeamMediator.CheckHasTeam() return #team.members > 0 end
function TeamMediator.CheckHasApply() return #team.applicants > 0 end
function TeamMediator.CheckMatching() return team.isMatching end
function TeamMediator.GetMapID() return team.map end
function TeamMediator.GetMapName() return maps[team.map] and maps[team.map].name or LanguageMnager.Get(89819) end
function TeamMediator.GetMinLvl() return team.lowest end
function TeamMediator.GetMaxLvl() return team.highest end

function TeamMediator.CreateTeam(map, lowest, highest) TeamMediator.Send("create", map, lowest, highest) end
function TeamMediator.InviteRequest(pid, id) TeamMediator.Send("invite", pid, id) end
function TeamMediator.JoinRequest(pid) TeamMediator.Send("join", pid) end
function TeamMediator.QuitTeam() TeamMediator.Send("quit") end
function TeamMediator.CancelMatching() TeamMediator.Send("stop matching") end

-- A row per member below the given place: "Member1", "Member2", ...
TeamStatePrefab = {}

local function each(place, show)
    for i = 1, 5 do
        local row = place:FindChild("Member" .. i)
        if row then row.gameObject:SetActive(show and team.members[i] ~= nil) end
    end
    return ""
end
function TeamStatePrefab.InitPrefabe(place) return each(place, true) end
function TeamStatePrefab.ClearPrefabe(place) return each(place, false) end
