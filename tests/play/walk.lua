-- The hero walks: by stick, by tap and by path, on foot and mounted, and through a lost connection.
-- The shots "NAME-NN" are consecutive frames, to be looked at for sliding feet and jolts.
local player = include("lib/player.lua")
local walker = include("lib/walker.lua")
local where, distance = walker.where, walker.distance

local RUN, STOP, TURN = "MsgPlayerRunRequest", "MsgPlayerStopMoveRequest", "MsgEntityTurnRequest"
local walking, riding = 19, 30.4  -- cells a second, which has 60 frames

local function check(holds, text, ...)
    if not holds then error(text:format(...), 2) end
end

-- Runs an action and returns a record of each of its frames. With a name, the frames from the
-- `first` on are kept as a strip of screenshots.
local function record(action, name, first)
    local frames, running = {}, coroutine.wrap(function() action() return true end)
    server("journal")
    while not running() do
        local frame = where()
        frame.cameraHeight, frame.cameraAway = table.unpack(walker.ask([[
            local eye, at = Core.Global.Instance.Camera_Game.transform.position, hero.transform.position
            return {eye.y - at.y, math.sqrt((eye.x - at.x) ^ 2 + (eye.z - at.z) ^ 2)}]]))
        frames[#frames + 1] = frame
        local index = name and #frames - first + 1
        if index and index >= 1 and index <= 12 then shot(("%s-%02d"):format(name, index)) else wait() end
    end
    return frames
end

-- From the first step to the last, no frame's step is much off the speed, and the camera keeps its place.
local function checkSmooth(frames, speed)
    local steps = {}
    for i = 2, #frames do
        local from, to = frames[i - 1], frames[i]
        if #steps > 0 or distance(from, to) > 0 then steps[#steps + 1] = distance(from, to) * 60 / speed end
        check(math.abs(to.height - from.height) < 0.12, "a jump of %.2f at %.0f,%.0f", to.height - from.height, to.x, to.y)
        check(math.abs(to.cameraHeight - from.cameraHeight) + math.abs(to.cameraAway - from.cameraAway) < 0.001,
            "the camera jolts in frame %d", i)
    end
    while steps[#steps] == 0 do steps[#steps] = nil end
    check(#steps > 10, "the hero has not walked")
    for i, step in ipairs(steps) do
        check(step > 0.8 and step < 1.01, "step %d of %d is %.2f of the speed", i, #steps, step)
    end
end

-- What the server has heard of one walk that has ended.
local function checkReports()
    wait(1)
    local runs, stops, turns = walker.sent(RUN), walker.sent(STOP), walker.sent(TURN)
    local rate = (#runs - 1) / (runs[#runs].time - runs[1].time)
    check(rate >= 4 and rate <= 5, "%.2f run requests a second", rate)
    for _, run in ipairs(runs) do check(run.posx % 100 == 0 and run.posy % 100 == 0, "a run names no whole cell") end
    check(#stops == 1, "%d stops for one halt", #stops)
    check(distance({x = stops[1].posx / 100, y = stops[1].posy / 100}, where()) < 0.02, "the stop is elsewhere")
    for i = 2, #turns do check(turns[i].dir ~= turns[i - 1].dir, "a turn without a change") end
    check(walker.onServer().dir == (where().yaw + 5) // 10 % 36, "the server has another direction")
    walker.checkServer()
    return runs, turns
end

-- During an action, that foot of that actor rests on the ground for some frames of each stride.
local function checkFoot(eid, bone, speed, action)
    local running, last, resting = coroutine.wrap(function() action() return true end), nil, 0
    while not running() do
        local foot = walker.ask([[
            local function find(node)
                if node.gameObject.name == %q then return node end
                for i = 0, node.childCount - 1 do
                    local found = find(node:Child(i))
                    if found then return found end
                end
            end
            local body = Core.GhostMgr.Instance:GetGhost(%d).transform
            local foot, at = find(body).position, cells.ClientToServer(body.position)
            local cell, ground = cells.ClientToServer(foot), Core.GameMapManager.Instance:SampleHeightInterpolation(foot.x, foot.z)
            return {x = cell.x, y = cell.y, above = foot.y - ground, body = {x = at.x, y = at.y}}]], bone, eid)
        check(foot.above > -0.02, "%s is %.2f in the ground", bone, -foot.above)
        local isRunning = last and distance(last.body, foot.body) * 60 > speed * 0.9
        if isRunning and distance(last, foot) * 60 < speed * 0.15 then resting = resting + 1 end
        last = foot
        wait()
    end
    check(resting >= 8, "%s slides: it rests in %d frames only", bone, resting)
end

local function isMarked()
    return lua([[
        local effects = Core.EffectMgr.Instance.transform
        for i = 0, effects.childCount - 1 do
            local effect = effects:Child(i).gameObject
            if effect.name:find("ef_targetpoint") and effect.activeInHierarchy then return true end
        end
        return false]])
end

player.enterGame()
server("life off")
server("crowd 0")
wait(3)
local start = where()
check(distance(start, walker.onServer()) < 0.01 and start.height > 19, "the hero stands at the arrival")
check(#walker.sent(RUN) + #walker.sent(STOP) + #walker.sent(TURN) == 0, "a hero who stands says nothing")
shot("arrival")

-- ---- by stick: down the screen is south ----
local frames = record(function() stick(0, -1, 2) end, "stick", 60)
checkSmooth(frames, walking)
local _, turns = checkReports()
check(math.abs(where().y - start.y - 2 * walking) < 1 and math.abs(where().x - start.x) < 0.1, "the stick's way")
check(#turns <= 18 and turns[#turns].dir == 18, "the turns of half a circle")

start = where()
record(function() stick(0, -1, 1) end)
_, turns = checkReports()
check(#turns == 0, "a turn on a straight way")

checkFoot(walker.onServer().eid, "Foot_L", walking, function() stick(0, -1, 2) end)
wait(0.5)

-- Neither the right half of the screen nor a drag too short for the stick moves the hero.
start = where()
drag(900, 400, 900, 550)
drag(300, 400, 325, 400)
wait(0.5)
check(distance(start, where()) == 0, "a drag has moved the hero")

-- The sound listener is where the hero is.
check(walker.ask([[
    local listener = Core.SoundManager.Instance.SoundRoot.transform.position
    return Core.Vector3.Distance(listener, hero.transform.position)]]) < 0.01, "the listener was left behind")

-- ---- by tap, and by a second one on the way ----
walker.put("meadow")
start = where()
local goal = {x = start.x + 24, y = start.y - 16}
frames = record(function()
    walker.tapCell(goal)
    wait(0.7)
    check(isMarked(), "no marker")
    goal = {x = start.x + 40, y = start.y - 4}
    walker.tapCell(goal)
    wait(0.3)
    check(isMarked(), "no marker after the second tap")
    walker.waitAt(goal, 5)
end, "tap", 40)
checkSmooth(frames, walking)
checkReports()
check(not isMarked(), "the marker stays")

-- The stick takes over from a path at once.
walker.setOut({x = goal.x - 60, y = goal.y})
wait(0.5)
start = where()
stick(0, 1, 0.5)
wait(0.5)
check(not where().isMoving and math.abs(where().x - start.x) < 1, "the path has outlived the stick")

-- ---- round a house, and a far way through the gate and up the hill ----
walker.put("beforeHouse")
start, goal = where(), walker.mark("behindHouse")
frames = record(function() walker.walkTo(goal) end, "house", 50)
checkSmooth(frames, walking)
checkReports()
local aside = 0
for _, frame in ipairs(frames) do aside = math.max(aside, math.abs(frame.x - start.x)) end
check(aside > 8, "the way leads through the house")

goal = walker.mark("hilltop")
frames = record(function() walker.walkTo(goal) end)
checkSmooth(frames, walking)
checkReports()
check(where().height > 24, "the hilltop is at %.1f", where().height)
shot("hilltop")
checkSmooth(record(function() stick(0, -1, 3) end), walking)
checkSmooth(record(function() stick(0, 1, 3) end, "uphill", 80), walking)

-- ---- the server leads another player up the hill in short steps ----
walker.put({x = 672, y = 470})
local other = tonumber(server("crowd 1"):match("%d+"))
server(("move %d -8 24 Avatar_Fly"):format(other))
wait(2)
local function otherAt()
    return walker.ask([[
        local at = Core.GhostMgr.Instance:GetGhost(%d).transform.position
        local cell = cells.ClientToServer(at)
        return {x = cell.x, y = cell.y, above = at.y - Core.GameMapManager.Instance:SampleHeightInterpolation(at.x, at.z)}
    ]], other)
end
server(("move %d 24 -30"):format(other))
wait(0.4)
checkFoot(other, "Foot_L", walking, function()
    local last = otherAt()
    for frame = 1, 140 do
        if frame > 60 and frame <= 72 then shot(("other-%02d"):format(frame - 60)) else wait() end
        local at = otherAt()
        check(distance(last, at) * 60 > walking * 0.8, "the other player halts in frame %d", frame)
        check(math.abs(at.above) < 0.1, "the other player is %.2f above the ground", at.above)
        last = at
    end
end)
server("crowd 0")

-- ---- against a wall, along it, and against an invisible one ----
walker.put({x = 521, y = 460})
start = where()
frames = record(function() stick(0, 1, 2) end)
checkReports()
check(start.y - where().y < 12, "the hero went through the wall")
shot("wall")
start = where()
frames = record(function() stick(-1, 1, 1) end)
check(start.x - where().x > 10 and start.y - where().y < 1, "the hero does not slide along the wall")
for _, frame in ipairs(frames) do check(math.abs(frame.height - start.height) < 0.3, "the hero sinks at the wall") end

walker.put("invisibleWall")
start = where()
frames = record(function() stick(-1, 0, 2) end)
wait(1)
for _, frame in ipairs(frames) do
    check(frame.x > 80 and math.abs(frame.height - start.height) < 1, "the hero is in the invisible wall")
end
for _, run in ipairs(walker.sent(RUN)) do check(run.posx >= 8000, "a reported cell lies beyond the wall") end
check(#walker.sent(STOP) == 1, "no stop at the invisible wall")
-- The next place that is reported may lie before the wall, in it or behind it.
for x = 92, 95 do
    walker.put({x = x, y = 498})
    wait(2)  -- the server forgives what follows a placement
    walker.setOut({x = 60, y = 498})
    wait(2)
    check(where().x > 80 and not where().isMoving, "a path leads through the invisible wall")
    walker.checkServer()
end

-- ---- onto the mount and off ----
walker.put({x = 448, y = 520})
player.press(player.hud .. "Switches/Mount")
waitfor(function() return where().isRiding end, 2)
wait(1.5)
local function seat() return walker.ask("return hero.mModelPrefab.transform.position.y - hero.transform.position.y") end
check(seat() > 1, "the rider is not in the saddle")
checkSmooth(record(function() stick(1, -0.2, 1.5) end, "ride", 40), riding)
checkReports()
checkFoot(walker.onServer().eid, "FrontHoof_L", riding, function() stick(-1, 0.2, 1.5) end)
walker.put({x = 448, y = 580})
player.press(player.hud .. "Switches/Mount")
waitfor(function() return not where().isRiding end, 2)
wait(1)
check(math.abs(seat()) < 0.01, "the rider is still in the air")
checkSmooth(record(function() stick(0, 1, 1) end), walking)
checkReports()

-- Who has ridden once mounts on a long way without a tap, and without a halt.
walker.put({x = 448, y = 660})
frames = record(function() walker.walkTo({x = 448, y = 540}) end)
check(not frames[230].isRiding and frames[270].isRiding and seat() > 1, "the hero has not mounted after four seconds")
for i = 5, #frames - 5 do check(distance(frames[i - 1], frames[i]) > 0.25, "a halt in frame %d", i) end
checkReports()

-- ---- the connection is cut in mid-walk ----
walker.setOut(walker.mark("square"))
wait(1)
local known = walker.onServer()
server("cut")
waitfor(function() return not player.isInGame() end, 2)
walker.waitForScene(1001, 12)
wait(1)
check(not where().isMoving and distance(where(), known) < 8, "the hero is not where the server last knew him")
check(distance(where(), walker.onServer()) < 1.5, "client and server differ after the reconnect")
check(not where().isRiding and math.abs(seat()) < 0.01, "the server has forgotten the mount, the client not")
shot("reconnected")
checkSmooth(record(function() stick(0, -1, 1) end), walking)
checkReports()

-- ---- to the cross server in mid-walk, a cut there, and home; after the request no tap is needed ----
local function isConnectedTo(name) return lua("return Core.NetManager.Instance:GetSocketIPAndPort()") == server(name) end
local function travel(to)
    walker.setOut(walker.mark("square"))
    player.press("Menu/Settings")
    player.press(player.settings .. "Frame/Tabs/Button4")
    player.press("Page/Travel")
    waitfor(function() return isConnectedTo(to) end, 3)
    walker.waitForScene(1001, 12)
    wait(1)
    check(not where().isMoving and distance(where(), walker.onServer()) < 1.5, "client and server differ on " .. to)
    checkSmooth(record(function() stick(0, -1, 1) end), walking)
    checkReports()
end
local function cut(on)
    server("cut")
    waitfor(function() return not player.isInGame() end, 2)
    walker.waitForScene(1001, 12)
    check(isConnectedTo(on), "the reconnect has left " .. on)
end
travel("cross")
shot("cross")
cut("cross")
travel("game")
cut("game")

-- ---- a tap on the river beside the bridge ----
walker.put("bridge")
tap(640, 250)
player.told("There is no way there.")

-- ---- through a portal, which asks for a level ----
walker.put({x = 792, y = 510})
stick(0, 1, 2)
player.told("That road opens at level 5.")
check(where().scene == 1001, "the portal has let him through")
server("give exp 1000")
walker.put({x = 792, y = 510})
stick(0, 1, 2)
walker.waitForScene(1002)
wait(2)
check(not where().isMoving and distance(where(), walker.onServer()) < 0.01, "the hero is not at the portal's exit")
check(math.abs(where().yaw - 90) < 0.1, "the hero has lost the server's facing")
shot("marsh")
checkSmooth(record(function() stick(1, 0, 1) end), walking)
checkReports()

-- ---- the shore beside a boardwalk leads to it ----
for _, case in ipairs {{174, 413, 1, 0.5, 200}, {180, 416, 1, 1, 200}, {240, 413, -1, 0.5, 210}} do
    local x, y, right, up, boards = table.unpack(case)
    walker.put({x = x, y = y})
    stick(right, up, 3)
    check((where().x - boards) * right > 0, ("the shore at %d,%d holds him"):format(x, y))
end
