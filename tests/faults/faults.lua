-- The stages of faults.py.
local player, startup = include("lib/player.lua"), include("lib/startup.lua")
local stages = {}

local function appliedPack() return lua("return Core.ZipIDConfig.Instance.MaxZipID") end

function stages.start()
    startup.reach(version, 60)
    waitfor(function() return appliedPack() >= 3 end, 60)
end

function stages.failing()
    expecterror("")
    startup.reach(version, 200)
end

function stages.fullDisk()
    expecterror("")
    waitfor(player.seen(startup.box .. "btnOK"), 40)
    server("downloads")
    wait(2)
    assert(server("downloads") == "", "nothing is tried while the box is shown")
    assert(lua("return Core.Preferences.GetInt('allver_ver')") ~= version)
    shot("room")  -- the file makes room on the disk
    wait()
    tap(startup.box .. "btnOK")
    startup.reach(version)
end

stages[stage]()
