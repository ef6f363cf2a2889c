-- A content update, and what can come between. update.py starts the client for each stage.
local player, startup = include("lib/player.lua"), include("lib/startup.lua")
local page = startup.panel .. "Hotfix/"
local stages = {}

local function reach(name)
    startup.reach(version)
    wait(1)
    shot(name)
end

function stages.start() reach("title-" .. version) end

function stages.progress()
    server("web Test/patch hold")
    waitfor(function() return startup.text(page .. "txtFiles") == "3/5" end)
    assert(startup.text(page .. "txtBytes"):find("^%d+K/%d+K$"))
    shot("progress")
    server("web Test/patch normal")
    reach("title-" .. version)
end

-- The player leaves when some of the bundles are there.
function stages.interrupted()
    server("web Test/patch hold")
    waitfor(function() return startup.text(page .. "txtFiles") == fetched end)
end

-- On mobile data the player is asked first. Then the network goes away for a good while.
function stages.mobile()
    device("network", "mobile")
    waitfor(player.seen(page .. "msgBox/btnOK"))
    wait(1)
    assert(server("downloads"):find("^hot_fix_file.ver[^;]*;$"), "no bundle is fetched unasked")
    shot("question")
    player.checkSizes("the question before an update")
    server("web Test/patch cut")
    server("web Test/patch once")
    expecterror("Test/patch")
    tap(page .. "msgBox/btnOK")
    device("network", "none")
    waitfor(player.seen(startup.connecting .. "msgBox/btnOK"), 12)
    shot("no-network")
    tap(startup.connecting .. "msgBox/btnOK")
    wait(9)
    assert(not player.seen(startup.connecting .. "msgBox/btnOK")(), "going on waits as long again")
    device("network", "mobile")
    reach("title-" .. version)
end

-- The file server has lost the table of resources, then breaks off.
function stages.lostTable()
    expecterror("hot_fix_file.ver")
    server("web hot_fix_file status 404")
    waitfor(function() return (find(startup.panel .. "CheckHotFix") or {}).active end, 5)
    waitfor(player.seen(startup.box .. "btnOK"), 25)  -- after twenty failures
    shot("no-table")
    server("web hot_fix_file normal")
    server("web hot_fix_file cut")
    tap(startup.box .. "btnOK")
    waitfor(function() return not player.seen(startup.box .. "btnOK")() end)
    waitfor(player.seen(startup.box .. "btnOK"), 25)
    server("web hot_fix_file normal")
    tap(startup.box .. "btnOK")
    reach("title-" .. version)
end

function stages.damagedTable()
    expecterror("hot_fix_file.ver")
    reach("title-" .. version)
end

function stages.damagedPackage()
    expecterror("hot_fix_file.ver")
    waitfor(player.seen(startup.box .. "btnOK"))
    shot("damaged-package")
    tap(startup.box .. "btnOK")
end

function stages.brokenScripts()
    expecterror("123")
    waitfor(player.seen(startup.box .. "btnOK"))
    shot("broken-scripts")
    tap(startup.box .. "btnOK")
end

function stages.noFolder()
    expecterror("quennadrel")
    reach("no-folder")
end

stages[stage]()
