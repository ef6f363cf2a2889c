-- The start on a bad day: the account service refuses, then talks nonsense; the file server has lost
-- the table of resources, then breaks off. The player is told each time, and gets in at last.
local panel = "UIRoot/StartupProgressPanel(Clone)"
local lost = "UIRoot/ConnectAMS(Clone)/msgBox"
local box = "UIRoot/StartupMsgBox(Clone)/box"
local versions, files = "web checkVersionByClient ", "web hot_fix_file "
local function shown(path)
    return function() local found = find(path) return found and found.active end
end

expecterror("the server answers 503")
server(versions .. "status 503")
waitfor(shown(panel .. "/ConnectAMS"))
waitfor(shown(lost), 11)
shot("lost")
tap(lost .. "/btnOK")
wait()
assert(not shown(lost)(), "going on closes the question")

server(versions .. "normal")
server(versions .. "corrupt")
wait(3)
assert(shown(panel .. "/ConnectAMS")(), "nonsense counts as no answer")

-- There is an update, but not where it should be.
expecterror("hot_fix_file.ver")
server(files .. "status 404")
server(versions .. "normal")
server(versions .. 'answer {"newversion": 11, "url": "' .. server("web") .. '/hot/"}')
waitfor(shown(panel .. "/CheckHotFix"), 5)
waitfor(shown(box), 25)  -- after twenty failures
shot("no-table")
server(files .. "normal")
server(files .. "cut")
tap(box .. "/btnOK")
waitfor(function() return not shown(box)() end)
waitfor(shown(box), 25)  -- after twenty failures

server(files .. "normal")
tap(box .. "/btnOK")
waitfor(function() return not find(panel) end, 10)
log("the game has started")
