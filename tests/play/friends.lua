-- The last boss and the way home, for one of two clients; friends.py starts both and names each in `me`.
-- The guest loses his connection in the fight, comes back, and lies there dead when the boss falls. Both are
-- rewarded all the same.
local player, walker = include("lib/player.lua"), include("lib/walker.lua")
local quests = include("lib/quests.lua")

local isHost = me == "Anwen"
local PATIENCE = 90  -- seconds; the other client runs at its own pace
local WARDEN, PEARL = 4, 504

local function await(condition) return waitfor(condition, PATIENCE) end
local function state(name) return lua("return PlayerMediator.state." .. name) end
local function present() return lua("return TaskMediator.GetQuestIdByLine(1)") end

-- A warden of the host's, who lasts as long as the guest needs.
local function boss()
    for eid, health in server("near"):gmatch("(%d+):monster:" .. WARDEN .. ":%d+:%d+:(%d+);") do
        if tonumber(health) > 10000 then return eid end
    end
end

-- The other one, as the game shows him.
local function other()
    return walker.ask([[
        for _, ghost in ipairs(Core.GhostMgr.Instance:GetGhostsByType(Core.GhostType.GHOST_TYPE_PLAYER)) do
            if ghost.Name == %q then return {isDead = ghost:isDie()} end
        end]], isHost and "Bran" or "Anwen")
end

player.openLogin()
player.logIn(me)
player.press(player.prepare .. "Enter")
player.press(player.characters .. "Enter")
walker.waitForScene(1004, PATIENCE)
await(other)
local coins = state("coins")

if isHost then
    wait(4)  -- the countdown
    server("remove monsters")
    server(("spawn %d 0 -24 1 90000"):format(WARDEN))
    player.press(quests.switch)
    await(function() return other() and other().isDead end)
    server(("hurt %s %d"):format(boss(), walker.onServer(boss()).hp - 20))
else
    await(boss)
    player.press(quests.switch)
    await(quests.isFighting)
    wait(3)
    server("cut 0 " .. lua("return Core.GhostMgr.PlayerEid"))
    player.told("connected again", PATIENCE)
    server(("hurt %d 99999"):format(lua("return Core.GhostMgr.PlayerEid")))
end

await(function() return present() == 11 end)
await(function() return state("coins") >= coins + 270 end)
if not isHost then player.press(player.window("DeadPopPanel", "PopWindowUI") .. "Panel/Here", PATIENCE) end
await(function() return player.count(PEARL) == 1 end)
log(me .. " has the pearl")

player.press(quests.tracker .. "/Fly", PATIENCE)
player.press(player.question .. "Ok")
await(function() return lua("return TaskMediator.GetTaskState(11) == QuestState.handedIn") end)
await(function() return walker.ask("return hero.gameObject:Get('OutLookChange').CurBack ~= nil") end)
log(me .. " is home")
if isHost then await(function() return server("status"):find("players=1", 1, true) end) end  -- its server ends with it
walker.checkServer()
