-- The auto battle left alone, with deaths, a full bag, cuts and changes of map thrown in by seeded
-- dice: include("lib/soak.lua")(minutes). The script does only what a player would: it revives, logs in
-- again and taps the switch. It fails when a minute passes without a kill.
local player, walker = include("lib/player.lua"), include("lib/walker.lua")
local attend = include("lib/attend.lua")

local switch = player.hud .. "Switches/Auto"
local scenes = {1001, 1002, 1003}

local dice = 2024
local function roll(sides)
    dice = (dice * 1103515245 + 12345) % (1 << 31)
    return (dice >> 16) % sides + 1
end

local function now() return lua("return os.clock()") end

-- Grows with every kill.
local function experience()
    return lua("local level, gained = Core.PlayerInfoMgr.Instance:getExp() return level * 1e9 + gained")
end

local function describe()
    return server("where") .. "; " .. walker.ask([[
        if not hero then return "no hero" end
        local battle, fetch, at = Core.AutoBattleMgr.Instance, Core.FetchItemManager.Instance, hero.transform.position
        return ("at %%s, auto %%s, drops %%d, target %%s at %%s, path %%s, action %%s, states %%x, may move %%s"):format(
            cells.ClientToServer(at), battle.CanAutoOperation, fetch.RemainFetchCount, hero.m_Target,
            hero.m_Target and cells.ClientToServer(hero.m_Target.transform.position), hero:HasPathPoint(),
            hero.ActionType, hero.m_State, hero:CheckGhostCanMove())]])
end

local function changeMap() server("goto " .. scenes[roll(#scenes)]) end

local mishaps = {
    {"death", function() server("hurt me 1000000") end},
    {"full bag", function() server("fillbag") end},
    {"cut", function() server("cut") end},
    {"change of map", changeMap},
    {"stick", function() stick(roll(3) - 2, roll(2) * 2 - 3, roll(3)) end},
    {"cut while loading", function()
        server("goto " .. (walker.where().scene == 1001 and 1002 or 1001))
        wait(roll(10) / 10)
        server("cut")
    end},
}

-- Returns true when the auto battle runs.
local function fight()
    if not attend("ann", roll(2) == 1 and "Here" or "Safety") or not player.seen(switch)() then return false end
    if lua("return Core.AutoBattleMgr.Instance.AutoBattleState") then return true end
    tap(switch)
    return false
end

return function(minutes)
    player.enterGame(1)
    server("give exp 3000")  -- strong enough for every map
    local start = now()
    local lastKill, lastExperience = start, experience()
    local nextMishap, nextReport, turn, kills = start + 30, start + 600, 0, 0
    while now() < start + minutes * 60 do
        wait(0.5)
        local isRunning = fight()
        if isRunning and experience() > lastExperience then
            lastKill, lastExperience, kills = now(), experience(), kills + 1
            -- Each mishap comes once, then the dice choose; a kill shows that the last one is overcome.
            if lastKill >= nextMishap then
                turn = turn + 1
                local mishap = mishaps[turn <= #mishaps and turn or roll(#mishaps)]
                log(("%6d s: %s"):format((now() - start) // 1, mishap[1]))
                mishap[2]()
                nextMishap = now() + 30 + roll(turn < #mishaps and 30 or 120)
            end
        end
        if now() > lastKill + 60 then
            shot("stuck")
            error(("no kill for a minute after %d s: %s"):format((now() - start) // 1, describe()))
        end
        if now() >= nextReport then
            nextReport = nextReport + 600
            walker.checkServer()
            shot("latest")
            log(("minute %d: %d kills"):format((now() - start) // 60, kills))
        end
    end
    walker.checkServer()
    assert(turn >= #mishaps, "not every mishap has come")
end
