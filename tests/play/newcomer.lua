-- A newcomer plays the story by touch and fights by hand: he taps monsters and skills, drinks from the flask, steps
-- out of the boss's warnings, and never uses the auto battle. newcomer.py starts the client for each `calling`.
local player, walker, quests = include("lib/player.lua"), include("lib/walker.lua"), include("lib/quests.lua")

local seen, skills = player.seen, player.hud .. "Skills/"
local answer = quests.dialogue .. "Answer"
local death, deaths = player.window("DeadPopPanel", "PopWindowUI") .. "Panel/Here", 0
local monster, plant = "monster", "person"
local warden = 10  -- the quest
local reach = 60   -- cells within which he sees a monster well enough to tap it

local function isAuto() return lua("return Core.AutoBattleMgr.Instance.AutoBattleState") end

-- Returns the cell and the distance of the nearest one of that kind, as he sees them.
local function nearest(kind, id)
    local here = walker.onServer()
    for other, sid, x, y, hp in server("near"):gmatch("%d+:(%a+):(%d+):(%d+):(%d+):(%-?%d+)") do
        if other == kind and tonumber(sid) == id and (kind == plant or tonumber(hp) > 0) then
            local cell = {x = tonumber(x), y = tonumber(y)}
            return cell, walker.distance(here, cell)
        end
    end
end

-- A skill for which the spirit does not suffice is dark.
local function isReady(name)
    local button = find(skills .. name)
    return button and button.x and not find(skills .. name .. "/CoolDown").active
        and lua(("return Core.SceneObject.Find('%s/Icon'):Get('Image').color.r > 0.9"):format(skills .. name))
end

local function health()
    local now, most = find(player.hud .. "Player/Health/Text").text:match("(%d+) / (%d+)")
    return now / most
end

-- The red ground below him before a boss's blow: its middle and its radius in cells.
local function danger()
    local ground = walker.ask([[
        for _, boss in ipairs(Core.GhostMgr.Instance:GetGhostsByType(Core.GhostType.GHOST_TYPE_MG) or {}) do
            local ground = boss.m_SkillRangeWarningEffect
            if ground then
                local middle = cells.ClientToServer(ground.transform.position)
                return {x = middle.x, y = middle.y, radius = ground.transform.localScale.x * 2 + 3}
            end
        end]])
    return ground and walker.distance(walker.where(), ground) < ground.radius and ground
end

-- Waits, but not on red ground.
local function pause(seconds) pcall(waitfor, danger, seconds) end

-- Drinks, or takes cover behind the shield.
local function heal()
    if health() < 0.6 and isReady("Flask") then tap(skills .. "Flask") end
    if health() < 0.7 and isReady("Skill3") then
        tap(skills .. "Skill3")
        pause(0.6)
    end
end

local function steer(dx, dy, seconds) stick(dx, -dy, seconds) end  -- the camera looks north

-- Taps what stands in that cell, or walks a little towards it while the HUD lies over it.
local function tapAt(cell, above)
    local x, y = walker.pixel(cell, above)
    if x > 330 and x < 820 and y > 135 and y < 395 then
        tap(x, y)
        return true
    end
    local here = walker.onServer()
    steer(cell.x - here.x, cell.y - here.y, 0.5)
end

local function follow()
    if seen(quests.tracker)() and not find(quests.tracker .. "/Following").active then tap(quests.tracker) end
end

-- The quest leads to the monsters. There he takes over with the stick. The last one that he needed may just have
-- fallen.
local step = {}  -- the quest and its state that he is at
local function approach(id)
    local function isOver()
        local quest, state = quests.present()
        return quest ~= step.quest or state ~= step.state
    end
    if pcall(waitfor, isOver, 1) then return end
    quests.await("the way to monster " .. id, 90, function()
        local _, distance = nearest(monster, id)
        return seen(quests.tracker)() and (quests.isFighting() or distance and distance < reach / 2)
    end, follow)
    stick(0, -1, 1)
    wait(0.2)
    assert(not isAuto(), "the quest fights on against the stick")
end

-- Leaves the red ground by the shortest way that ends in the middle of the hall rather than at its walls, and waits
-- for the blow.
local escapes = 0
local function escape()
    local ground = danger()
    if not ground then return end
    wait(0.3)  -- he has to see it first
    local here, hall = walker.onServer(), walker.mark("arena")
    local best, least
    for turn = 0, 15 do
        local dx, dy = math.cos(turn * math.pi / 8), math.sin(turn * math.pi / 8)
        local way, cell = 0, here
        while walker.distance(cell, ground) < ground.radius do
            way = way + 1
            cell = {x = here.x + dx * way, y = here.y + dy * way}
        end
        local cost = way + walker.distance(cell, hall) / 2
        if not least or cost < least then best, least = {dx, dy}, cost end
    end
    while danger() do steer(best[1], best[2], 0.2) end
    escapes = escapes + 1
    wait(0.5)
end

local function strike(id)
    assert(not isAuto(), "the auto battle fights for him")
    escape()
    heal()
    local cell, distance = nearest(monster, id)
    if not cell or distance > reach then return approach(id) end
    if not find(player.hud .. "Target/Frame").active then
        tapAt(cell, 0.6)
        pause(0.3)
    end
    for _, name in ipairs {"Skill2", "Skill1", "Strike"} do
        if isReady(name) then
            tap(skills .. name)
            break
        end
    end
    pause(0.4)
end

local hunts = {}
function hunts.kill(quest) strike(quest.target) end
hunts.loot = hunts.kill
hunts.travel, hunts.talk = follow, follow
function hunts.collect(quest)
    local cell, distance = nearest(plant, quest.target)
    if not cell or distance > reach then return follow() end
    local before = server("quest")
    if tapAt(cell, 0.3) then pcall(waitfor, function() return server("quest") ~= before end, 8) end
end

-- One step of the present quest.
local function playOn()
    if seen(death)() then
        deaths = deaths + 1
        return player.press(death)
    end
    if seen(answer)() then
        wait(player.openingSeconds)
        return seen(answer)() and tap(answer)
    end
    local id, state = quests.present()
    step.quest, step.state = id, state
    local quest = lua(("local it = require('LuaLogic/Data/Quests')[%d] return {kind = it.kind, target = it.target}"):format(id))
    hunts[state == quests.taken and quest.kind or "talk"](quest)
end

local function now() return lua("return os.clock()") end
local started, drunk = 0, 0

local function finish(id)
    server("journal")
    local begun, deathsBefore = now(), deaths
    escapes = 0
    while quests.present() == id do
        playOn()
        wait(0.1)
        if now() > begun + 300 then
            shot("stuck")
            error(("%s takes too long; %s; %s"):format(server("quest"), server("where"), server("near")))
        end
    end
    drunk = drunk + #walker.sent("MsgItemOperationRequestUse")
    log(("%d s: quest %d, %d deaths, %s"):format((now() - started) // 1, id, deaths, server("where")))
    assert(id < warden or deaths == deathsBefore and escapes > 0, "the warden has won first")
end

player.enterGame(calling)
started = now()
for id = 1, warden do finish(id) end
assert(drunk > 0, "he has not drunk in any fight")

-- The warden falls to everybody who steps aside: here to others of the level and with the things that the story
-- brings there.
for number = 1, 5 do
    lua("Core.GameMain.Instance:BackToLogin()")
    player.logIn("newcomer" .. number)
    player.create(calling, "Newcomer" .. number)
    walker.waitForScene(1001)
    server("give exp 2800")
    server("pet 1")
    server("item 40057 10")
    for _, item in ipairs {210 + calling, 300 + calling} do
        server("item " .. item)
        waitfor(function() return player.count(item) > 0 end)
        lua(([[
            for _, thing in ipairs(ItemMediator.List()) do
                if thing.item == %d then ItemMediator.Use(thing) end
            end]]):format(item))
    end
    server(("quest %d %d"):format(warden, quests.taken))
    server("goto 1004")
    walker.waitForScene(1004)
    assert(walker.onServer().level == 8)
    finish(warden)
end
walker.checkServer()
