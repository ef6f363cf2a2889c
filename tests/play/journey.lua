-- The whole game as a new player meets it on a phone, by touch alone: the update, the login, a character,
-- the tutorial and all quests; and on the second day the same character again. journey.py starts the client
-- for each day. The screenshots are called after what they show.
local player, walker, startup = include("lib/player.lua"), include("lib/walker.lua"), include("lib/startup.lua")
local flight, quests = include("lib/flight.lua"), include("lib/quests.lua")
server("veterans off")

local press, seen, where = player.press, player.seen, walker.where
local function window(name) return player.window(name, "SecondUI") end
local chat, bag, skills = window("ChatWindowUI") .. "Frame/", window("BagSysWindowUI"), player.hud .. "Skills/"
local dialogue, tracker, auto = quests.dialogue, quests.tracker, quests.switch
local days = {}

-- Waits for a widget and until its window has opened, and takes a screenshot.
local function picture(name, path, seconds)
    waitfor(seen(path), seconds)
    wait(0.6)
    shot(name)
end

-- ---- quests ----

-- Where something has stopped the hero, a tap on the quest sends him on.
local function sendOn()
    if not seen(tracker)() or find(tracker .. "/Following").active then return end
    tap(tracker)
    wait(0.1)
end
local function follow(what, seconds, condition) quests.await(what, seconds, condition, sendOn) end
local function reach(id, state, seconds) quests.reach(id, state, seconds, sendOn) end

-- Taps the nearest monster and whatever skill is ready, the strongest first, until the condition holds. The
-- screenshot is taken in that round.
local function fightByHand(name, round, seconds, condition)
    for i = 1, seconds do
        if condition() then return end
        if not find(player.hud .. "Target/Frame").active then
            local x, y = server("near"):match("%d+:monster:%d+:(%d+):(%d+)")
            tap(walker.pixel({x = tonumber(x), y = tonumber(y)}, 0.6))
        end
        for _, name in ipairs {"Skill3", "Skill2", "Skill1", "Strike"} do
            if not find(skills .. name .. "/CoolDown").active then
                tap(skills .. name)
                break
            end
        end
        wait(0.5)
        if i == round then shot(name) end
        wait(0.5)
    end
    shot("stuck")
    error(("not beaten within %d s; %s; %s"):format(seconds, server("quest"), server("near")), 2)
end

-- ---- the two days ----

local function logIn(name)
    startup.reach(11)
    wait(2)
    shot("title")
    tap(800, 360)
    if name then
        press(player.login .. "Frame/Name")
        player.write(name)
    end
    press(player.login .. "Frame/Secret")
    player.write("secret")
    shot("login")
    press(player.login .. "Frame/Enter")
    press(player.news .. "text/close")
    picture("realm", player.prepare .. "Enter")
    tap(player.prepare .. "Enter")
end

-- What the player would look for on the next day.
local function logBelongings()
    log(lua([[
        local me, things = PlayerMediator.state, {}
        for i, thing in ipairs(ItemMediator.List()) do things[i] = ("%d x %d"):format(thing.count, thing.item) end
        return ("%s, level %d, %d experience, %d coins, in %d, at quest %d, with %s"):format(me.name, me.level,
            me.experience[1], me.coins, me.scene, TaskMediator.GetQuestIdByLine(1), table.concat(things, ", "))]]))
end

function days.first()
    -- The last two resource packs are sent during play.
    for _, path in ipairs {"loading_reeds", "Monster_01"} do server("web " .. path .. " hold") end
    waitfor(function() return (startup.text(startup.panel .. "Hotfix/txtFiles") or ""):find("^[1-9]") end, 20)
    shot("update")
    logIn("wren")
    press(player.creation .. "Callings/Calling2")
    wait(1.5)
    shot("creation")
    press(player.creation .. "Bottom/Create")
    picture("loading", player.loading .. "Ratetext")

    flight.waitForStart()
    wait(3.6)
    shot("arrival")
    flight.waitForEnd(9)
    for i = 1, 3 do
        picture("tutorial-" .. i, "IconFrame")
        tap("IconFrame")
    end
    picture("dialogue", dialogue .. "Answer", 15)
    tap(dialogue .. "Answer")
    server("web loading_reeds normal")

    -- ---- the fields ----
    follow("the way to the fields", 20, function() return quests.present() == 2 and where().isRiding end)
    server("web Monster_01 normal")
    wait(1.5)
    shot("riding")
    follow("the boars", 40, quests.isFighting)
    assert(lua("return Core.ZipIDConfig.Instance.MaxZipID") == 3, "the packs have not come")
    tap(auto)
    fightByHand("fight", 5, 60, function() return select(3, quests.present()) >= 4 end)
    tap(auto)
    waitfor(function() return select(3, quests.present()) >= 8 end, 90)
    shot("auto-battle")

    -- ---- the town ----
    reach(3, quests.done, 120)
    stick(0, -1, 1)
    press(player.hud .. "Chat")
    press(chat .. "Field")
    player.write("Who comes along to the woods?")
    press(chat .. "Codes/Smile")
    press(chat .. "Say")
    server("say Brom I do! Bring [item:40057], the wolves bite.")
    picture("chat", chat .. "Close")
    tap(chat .. "Close")
    server("hurt me 20")  -- or he needs no oil
    press("Menu/Bag")
    picture("bag", "Details/Use")
    tap("Details/Use")
    press(player.question .. "Ok")
    press(bag .. "Frame/Close")

    -- ---- the woods, and by the map to the marsh ----
    reach(4, quests.taken, 60)
    follow("the wolves", 120, quests.isFighting)
    wait(3)
    shot("woods")
    reach(6, quests.taken, 500)
    stick(0, -1, 1)
    press("Menu/Map")
    picture("world-map", "Blocks/1002/touch_img")
    tap("Blocks/1002/touch_img")
    press(player.question .. "Ok")
    walker.waitForScene(1002)
    follow("the way to the ferryman", 10, function() return where().isMoving end)
    wait(2)
    shot("marsh")
    server("cut")
    waitfor(function() return not player.isInGame() end, 1)
    walker.waitForScene(1002)
    follow("a glowcap", 60, function() return find(player.hud .. "Switches/Picking").active end)
    wait(1)
    shot("glowcap")
    reach(8, quests.taken, 120)
    follow("the lurkers", 60, quests.isFighting)
    wait(3)
    shot("lurkers")

    -- ---- the boss ----
    server("give exp 20000")  -- whoever stands in his circles needs it
    follow("the warden", 500, function() return where() and where().scene == 1004 end)
    flight.waitForStart()
    wait(2.4)
    shot("warden")
    flight.waitForEnd(4)
    follow("the fight with the warden", 30, quests.isFighting)
    tap(auto)
    fightByHand("boss", 10, 150, function() return quests.present() > 10 end)
    reach(11, quests.handedIn, 400)
    wait(2)
    shot("homecoming")

    press("Menu/Settings")
    press(player.settings .. "Frame/Tabs/Button4")
    picture("settings", "Page/Characters")
    logBelongings()
    tap("Page/Characters")
    press(player.question .. "Ok")
    picture("characters", player.characters .. "Back", 10)
    tap(player.characters .. "Back")
    press(player.prepare .. "Switch")
    waitfor(seen(player.login .. "Frame/Enter"))
    walker.checkServer()
end

function days.second()
    logIn()
    press(player.characters .. "Enter")
    walker.waitForScene(1001, 20)
    wait(1)
    shot("next-day")
    logBelongings()
    flight.checkNone()
    assert(not find("IconFrame"), "the tutorial comes again")
    walker.checkServer()
end

days[stage]()
