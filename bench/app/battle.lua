-- A battle on the first map's meadow, for the benchmarks "crowd" and "software".
local player = include("../../tests/play/lib/player.lua")
local walker = include("../../tests/play/lib/walker.lua")

local battle = {}

-- Returns the numbers of other players and of monsters whose models are shown.
local function shown()
    return table.unpack(lua([[
        local players, monsters = 0, 0
        Core.GhostMgr.Instance:ForeachGhostWithoutPlayer(function(ghost)
            if not ghost.mModelPrefab or not ghost:CheckGhostVisibleState() then return end
            if ghost.GhostType == Core.GhostType.GHOST_TYPE_PLAYER then players = players + 1 end
            if ghost.GhostType == Core.GhostType.GHOST_TYPE_MONSTER then monsters = monsters + 1 end
        end)
        return {players, monsters}]]))
end

-- Measures so many seconds at that graphics setting: 1, 3 or 5.
function battle.measure(performance, seconds)
    lua(("Core.SystemSetting.SetSystemPerformance(%d)"):format(performance))
    lua("Core.FrameMeter.Start()")  -- first draws compile their shaders, and the ground is baked
    wait(4)
    lua("Core.FrameMeter.Start()")
    wait(seconds)
end

-- Half of the players fight, the others walk about.
-- The hero fights too, since only his own hits show numbers. Returns after `seconds` were measured.
function battle.run(performance, players, monsters, seconds)
    player.openingSeconds = 1.5  -- on the real clock, slow frames keep a window closed to touches for longer
    player.enterGame()
    lua(("Core.SystemSetting.SetSystemPerformance(%d)"):format(performance))
    server("crowd 0")
    server("remove monsters")
    walker.put("meadow")
    server("give exp 500000")
    lua(([[
        Core.GhostModelHideFacade.setPlayerMaxCount(%d)
        Core.GhostModelHideFacade.setMonsterMaxCount(%d)
        Core.GhostModelHideFacade.setMonsterMaxDistance(100)]]):format(players, monsters))
    server(("spawn 1 0 0 %d 1000000"):format(monsters))
    server(("crowd %d fight"):format(players // 2))
    server(("crowd %d"):format(players // 2))
    wait(1)
    tap(player.hud .. "Switches/Auto")
    wait(2)
    battle.measure(performance, seconds)
    local shownPlayers, shownMonsters = shown()
    assert(shownPlayers >= players * 0.97 and shownMonsters >= monsters * 0.97,
        ("only %d players and %d monsters are shown"):format(shownPlayers, shownMonsters))
end

-- Prints a figure: `call` is one of FrameMeter's, as in "Mean('main')".
function battle.report(name, call) log(name .. " = " .. lua("return Core.FrameMeter." .. call)) end

return battle
