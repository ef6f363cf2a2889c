-- The game's scripts and the hot-update module are up soon after the start, and the client's classes
-- find them.
waitfor(function() return lua("return AllScriptsRun") end, 20)

local function expect(expression, value)
    local got = lua("return " .. expression)
    if tostring(got) ~= value then error(expression .. " gives " .. tostring(got), 2) end
end
expect("Core.DataFacade.GetMapName(1001)", "Lanternfall")
expect("Core.LanguageMnager.Get(82249)", "OK")
expect("Core.MathManager.ChangeTimeToString(3725, 4)", "1h02m")
expect("Core.LuaColorManager.StringAddColor('sale', 6)", "<color=#E8554EFF>sale</color>")

-- The module hears of every step of the start, and of every frame from then on.
local report = "Core.ILMethodHelper.GetILStaticMethod('Hotfix.HotfixEntry', 'Report', 0):Run()"
waitfor(function()
    return lua("return " .. report):find("^started 6, %d+ frames$")
end, 20)

-- A message that the scripts read: the keys that protect the connection come from them, too.
local address, port = server("game"):match("^(.+):(%d+)$")
lua(("Core.NetManager.Instance:StartConnect('%s', %d)"):format(address, port))
waitfor(function() return lua("return Core.NetManager.Instance.m_success") end, 5)
server('send MsgTeamInfoNotify {"tgtmapid": 1001, "minlvl": 3, "maxlvl": 9, "teammates": '
    .. '[{"pid": 5, "name": "Ilva", "teamleader": 1, "level": 4}, {"pid": 6, "level": 7}]}')
waitfor(function() return lua("return Core.LuaTeamMediator.GetTeamMemberCount()") == 2 end, 5)
expect("Core.LuaTeamMediator.CheckIsLeader(5)", "true")
expect("Core.LuaTeamMediator.GetTeamMemberTotalLv()", "11")
expect("Core.LuaTeamMediator.GetMapName()", "Lanternfall")
if not server("status"):find("faults=0") then error(server("status")) end
log("the scripts are up")
