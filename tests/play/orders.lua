-- The latest order holds: each order of the player is given while he follows another one, also in the middle
-- of a blow and with the auto battle on, and he does what he was told last.
local player, walker, fighter = include("lib/player.lua"), include("lib/walker.lua"), include("lib/fighter.lua")
local quests = include("lib/quests.lua")
local where, distance = walker.where, walker.distance

-- Before the town gate, and among the plants of the marsh: where the hero begins, and the cells of his orders.
local fields = {
    {scene = 1001, start = {x = 446, y = 502}, goal = {x = 418, y = 504}, aside = {x = 458, y = 486},
     link = {x = 446, y = 534}, enemy = {24, 0}},
    {scene = 1002, start = {x = 290, y = 212}, goal = {x = 310, y = 216}, link = {x = 290, y = 236}, enemy = {-28, 0}},
}
local field, enemy
local logSplitter = 1111  -- the skill that the auto battle prefers

local function battle(property) return lua("return Core.AutoBattleMgr.Instance." .. property) end

local function hero()
    return walker.ask([[
        local path = hero:GetPathPoint()
        local goal = path and #path > 0 and cells.ClientToServer(path[#path])
        return {isSwinging = hero:IsOnActionAttack(true), target = hero.m_Target and hero.m_Target.EID,
            goal = goal and {x = goal.x, y = goal.y}}]])
end

-- The person or plant of that static id that is on the screen, but has to be walked to.
local function somebody(id)
    return walker.ask([[
        for _, ghost in ipairs(Core.GhostMgr.Instance:GetGhostsByType(Core.GhostType.GHOST_TYPE_NPC)) do
            local away = Core.Vector3.Distance(ghost.transform.position, hero.transform.position)
            if ghost:GetStaticID() == %d and away > 5.5 and away < 12 then return ghost.EID end
        end]], id)
end

local function standsAt(cell) return not where().isMoving and distance(where(), cell) < 2.5 end
local function fights()
    return hero().target == enemy and not where().isMoving and distance(where(), walker.onServer(enemy)) < 12
end

-- A blow comes to its end first, and the push has to last until then.
local function steer(seconds) stick(0, 1, hero().isSwinging and 1.8 or seconds) end

-- What the player does, and how it is seen that the hero does it. One that `isLast` is never replaced.
local orders = {
    {name = "ground", give = function() walker.tapCell(field.goal) end,
     holds = function() return standsAt(field.goal) end},
    {name = "enemy", give = function() fighter.tapOn(enemy) end, holds = fights},
    {name = "person", scene = 1001, give = function() fighter.tapOn(somebody(1)) end,
     holds = function() return player.isShown("NPCWindowUI") end},
    {name = "plant", scene = 1002, give = function() fighter.tapOn(somebody(11)) end,
     holds = function() return find(player.hud .. "Switches/Picking").active end},
    {name = "stick", give = function()
        steer(0.3)
        field.letGo = where()
    end, holds = function() return standsAt(field.letGo) end},
    {name = "skill", give = function() key("Space") end, holds = fights},
    {name = "Auto", give = function() tap(quests.switch) end,
     holds = function() return battle("CanAutoOperation") and fights() end},
    {name = "tracker", give = function() tap(quests.tracker) end, holds = function()
        local goal = hero().goal
        return goal and distance(goal, where()) > 50 and lua("return TaskMediator.GetDoingQuestLine()") == 1
    end},
    {name = "map", scene = 1001, isLast = true, give = function()  -- the first place of the list is the person's
        player.press("Menu/Map")
        player.press(player.window("MapWindowUI", "SecondUI") .. "Flip")
        player.press("List/View/Content/Row", 3)
        wait(1)  -- he may stand near it already
    end, holds = function() return not player.isShown("MapWindowUI") and standsAt {x = 436, y = 480} end},
    {name = "link", give = function()  -- as a script does it
        lua(("Core.ActionFacade.Super_StopCmd(true) Core.ActionFacade.FindTargetByCurMapPosition(%d, %d, 0)"):format(
            field.link.x, field.link.y))
    end, holds = function() return standsAt(field.link) end},
}

local function reset()
    if player.isShown("NPCWindowUI") then key("Escape") end
    if battle("AutoBattleState") then tap(quests.switch) end
    server("ride me off")  -- else he arrives before the next order
    steer(0.1)
    walker.put(field.start)
end

local faults = 0
local function check(before, order)
    order.give()
    local holds = pcall(waitfor, order.holds, 7)
    -- The auto battle takes over again a second after the player's hand.
    for _ = 1, battle("AutoBattleState") and order.name ~= "Auto" and 6 or 15 do
        if not holds then break end
        wait(0.1)
        holds = order.holds()
    end
    if holds then return end
    faults = faults + 1
    local at, now = where(), hero()
    log(("%s, then %s: at %.0f,%.0f, on the way to %s, target %s"):format(before, order.name, at.x, at.y,
        now.goal and ("%.0f,%.0f"):format(now.goal.x, now.goal.y) or "nowhere", now.target or "none"))
    shot(before .. "_" .. order.name)
end

-- Fails unless the hero has ended what he did, and stands.
local function checkStands(what)
    wait(0.5)
    local from = where()
    wait(2)
    if distance(from, where()) < 0.1 and not hero().isSwinging then return end
    faults = faults + 1
    log(("%s: he goes on to %.0f,%.0f"):format(what, where().x, where().y))
end

device("size", "1800x600")  -- room beside the HUD for taps on the world
player.enterGame()
server("life off")
server("crowd 0")
server("quest 2 " .. quests.taken)
for _, place in ipairs(fields) do
    field = place
    walker.put(field.start, field.scene)
    server("remove monsters")
    enemy = fighter.spawn(2, field.enemy[1], field.enemy[2], 1000000)
    if field.aside then
        -- The auto battle gives way for a second, and a blow may take longer. It begins with its best skill.
        walker.put(field.start)
        tap(quests.switch)
        waitfor(function() return fighter.timesCast(logSplitter) > 0 end, 5)
        walker.tapCell(field.goal)
        check("with Auto on and in a long blow", orders[1])
    end
    for _, first in ipairs(orders) do
        for _, second in ipairs(orders) do
            local isHere = (first.scene or field.scene) == field.scene and (second.scene or field.scene) == field.scene
            local isNew = field == fields[1] or first.scene or second.scene
            -- A second tap on Auto ends it, and he talks to the person before the map is open.
            local isPair = not first.isLast and not (first.name == "Auto" and second.name == "Auto")
                and not (first.name == "person" and second.name == "map")
            if isHere and isNew and isPair then
                reset()
                first.give()
                wait(0.4)
                check(first.name, second)
            end
        end
    end

    -- The server moves him away from whom he talks to, or from what he picks.
    for _, order in ipairs(orders) do
        if order.scene == field.scene and not order.isLast then
            reset()
            order.give()
            waitfor(order.holds, 7)
            walker.put(field.link)
            if order.holds() then
                faults = faults + 1
                log(order.name .. ": it goes on from afar")
            end
        end
    end

    -- A tap on the ground, and at once another order.
    for _, order in ipairs(field.aside and orders or {}) do
        if not order.scene or order.scene == field.scene then
            reset()
            fighter.tapOn(enemy)
            waitfor(function() return hero().isSwinging end, 3)
            walker.tapCell(field.aside)
            check("in a blow", order)
            if order.name ~= "Auto" then
                reset()
                tap(quests.switch)
                wait(0.5)
                walker.tapCell(field.aside)
                check("with Auto on", order)
            end
        end
    end

    if field.aside then
        -- A skill is a manual order also during the auto battle.
        reset()
        tap(quests.switch)
        wait(0.3)
        fighter.tapOn(somebody(1))
        wait(0.4)
        check("with Auto on and on the way to a person", orders[6])

        -- A push that ends before the blow is no order.
        reset()
        fighter.tapOn(enemy)
        waitfor(function() return hero().isSwinging end, 3)
        server("journal")
        stick(0, 1, 0.2)
        wait(1.5)
        assert(#fighter.casts() > 0, "the fight has ended")

        -- The pick-up before a quest's next step.
        reset()
        tap(quests.tracker)
        wait(0.3)
        server("drop 501 -80 0")
        wait(1)
        server("quest 2 " .. quests.done)
        wait(1.5)
        local goal, from = field.goal, where()
        field.goal = {x = from.x - 28, y = from.y + 4}
        check("pick-up", orders[1])
        field.goal = goal
        server("quest 2 " .. quests.taken)

        -- An enemy whom somebody else kills on the way; there is another one nearby.
        reset()
        local rival = fighter.spawn(1, 24, 12, 5000)
        fighter.tapOn(rival)
        wait(0.4)
        server(("hurt %d 100000"):format(rival))
        checkStands("the enemy is dead")

        -- A flight elsewhere, which he does not leave through the nearest portal.
        reset()
        server("give exp 100000")  -- the dungeon asks for a level
        tap(quests.tracker)
        wait(0.4)
        player.press("Panels/Trials")
        player.press("Dungeons/List/View/Content/Row")
        player.press(player.question .. "Ok")
        walker.waitForScene(1003)
        checkStands("in a dungeon")
        walker.put(field.start, field.scene)

        -- A press that is too long for a walk.
        reset()
        walker.tapCell(field.goal)
        wait(0.4)
        local x, y = walker.pixel(field.aside)
        drag(x, y, x + 2, y, 0.6)
        checkStands("a long press")
    end
end
-- A tap reaches the enemy whom the player sees: behind a corpse, and behind the pet at his side.
field = fields[1]
walker.put(field.start, field.scene)
server("remove monsters")
server("pet 1")
wait(1.5)
key("Escape")  -- the news of the companion
for what, place in pairs {corpse = {14, -6}, pet = {4, -4}} do
    walker.put(field.start)
    enemy = fighter.spawn(2, place[1], place[2], 1000000)
    if what == "corpse" then server(("hurt %d 1000"):format(fighter.spawn(1, place[1], place[2] + 5, 50))) end
    wait(1)
    server("journal")
    fighter.tapOn(enemy)
    if not pcall(waitfor, function() return #fighter.casts() > 0 and fights() end, 3) then
        faults = faults + 1
        log("the tap has not reached the enemy behind the " .. what)
        shot("behind_" .. what)
    end
    steer(0.1)
    server("remove " .. enemy)
end
assert(faults == 0, faults .. " orders did not hold")
walker.checkServer()
