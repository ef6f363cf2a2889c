-- The start option --repair. repair.py does the damage, and starts the client for each stage.
local player, startup = include("lib/player.lua"), include("lib/startup.lua")
local question = startup.panel .. "RepairClient/Message/"

if stage ~= "start" then
    waitfor(player.seen(question .. stage))
    shot("question")
    if isMeasured then player.checkSizes("the question before a repair") end
    tap(question .. stage)
end
if leavesAt then
    waitfor(function() return startup.text(startup.panel .. "Hotfix/txtFiles") == leavesAt end)
    return
end
if fails then expecterror("") end
if told then  -- not all can be repaired
    waitfor(player.seen(startup.box .. "btnOK"))
    assert(find(startup.box .. "content").text:find(told))
    shot("lost")
    tap(startup.box .. "btnOK")
end
startup.reach(version)
if pack then waitfor(function() return lua("return Core.ZipIDConfig.Instance.MaxZipID") == pack end) end
