-- A newcomer plays the story by touch and fights by hand: he taps monsters and skills, drinks from the flask, steps
-- out of the boss's warnings, and never uses the auto battle. newcomer.py starts the client for each `calling`.
local player, walker, quests = include("lib/player.lua"), include("lib/walker.lua"), include("lib/quests.lua")

local seen, skills = player.seen, player.hud .. "Skills/"
local answer = quests.dialogue .. "Answer"
local death, deaths = player.window("DeadPopPanel", "PopWindowUI") .. "Panel/Here", 0
local warning = "BossWarning/Board/NotificationItem(Clone)"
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

-- Drinks, or takes cover behind the shield.
local function heal()
    if health() < 0.6 and isReady("Flask") then tap(skills .. "Flask") end
    if health() < 0.7 and isReady("Skill3") then
        tap(skills .. "Skill3")
        wait(0.6)
    end
end

local function steer(dx, dy, seconds) stick(dx, -dy, seconds) end  -- the camera looks north

-- Taps what stands in that cell, or walks a little towards it while the HUD lies over it.
local function tapAt(cell, above)
    local x, y = walker.pixel(cell, above)
    if x > 330 and x < 840 and y > 135 and y < 395 then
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
local function approach(id)
    local quest, state = quests.present()
    local function isOver()
        local now, nowState = quests.present()
        return now ~= quest or nowState ~= state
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

-- A warning that has just appeared leaves time to walk out of the danger: past the monster's side, towards the
-- middle of its hall.
local wasWarned, escapes = false, 0
local function escape(id)
    local notice = find(warning)
    local isWarned = notice ~= nil and notice.active
    local cell = isWarned and not wasWarned and nearest(monster, id)
    wasWarned = isWarned
    if not cell then return end
    local here, middle = walker.onServer(), walker.mark("arena")
    local x, y = cell.y - here.y, here.x - cell.x
    local isTowards = x * (middle.x - here.x) + y * (middle.y - here.y) >= 0
    steer(isTowards and x or -x, isTowards and y or -y, 1.4)
    escapes = escapes + 1
end

local function strike(id)
    assert(not isAuto(), "the auto battle fights for him")
    escape(id)
    heal()
    local cell, distance = nearest(monster, id)
    if not cell or distance > reach then return approach(id) end
    if not find(player.hud .. "Target/Frame").active then
        tapAt(cell, 0.6)
        wait(0.3)
    end
    for _, name in ipairs {"Skill2", "Skill1", "Strike"} do
        if isReady(name) then
            tap(skills .. name)
            break
        end
    end
    wait(0.4)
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
    local quest = lua(("local it = require('LuaLogic/Data/Quests')[%d] return {kind = it.kind, target = it.target}"):format(id))
    hunts[state == quests.taken and quest.kind or "talk"](quest)
end

player.enterGame(calling)
local started = lua("return os.clock()")
local drunk = 0
for id = 1, warden do
    server("journal")
    local begun, deathsBefore = lua("return os.clock()"), deaths
    while quests.present() == id do
        playOn()
        wait(0.1)
        if lua("return os.clock()") > begun + 300 then
            shot("stuck")
            error(("%s takes too long; %s; %s"):format(server("quest"), server("where"), server("near")))
        end
    end
    drunk = drunk + #walker.sent("MsgItemOperationRequestUse")
    log(("%d s: quest %d, %d deaths, %s"):format((lua("return os.clock()") - started) // 1, id, deaths, server("where")))
    assert(id < warden or deaths == deathsBefore and escapes > 0, "the warden has won first")
end
assert(drunk > 0, "he has not drunk in any fight")
walker.checkServer()
