-- One of two clients on one server; together.py starts both and names each in `me`. In turn each
-- walks, rides and dismounts while the other watches. Then the line breaks again and again for two
-- minutes, and both come back each time. At last the guest leaves, and the host sees him go.
local player = include("lib/player.lua")
local walker = include("lib/walker.lua")

local isHost = me == "Anwen"
local PATIENCE = 90  -- seconds; the other client runs at its own pace

local function other()
    return walker.ask([[
        for _, ghost in ipairs(Core.GhostMgr.Instance:GetGhostsByType(Core.GhostType.GHOST_TYPE_PLAYER) or {}) do
            if ghost.Name == %q and ghost.IsLoaded then
                local cell = cells.ClientToServer(ghost.transform.position)
                return {eid = ghost.EID, x = cell.x, y = cell.y, isMoving = ghost:CurInMove(),
                    hasMount = Core.HorseInfoMgr.Instance:GetRiseModelShowState(ghost.EID)}
            end
        end]], isHost and "Bran" or "Anwen")
end

local function setRiding(isRiding)
    player.press(player.hud .. "Switches/Mount", PATIENCE)
    waitfor(function() return walker.where().isRiding == isRiding end, PATIENCE)
end

player.openLogin()
player.logIn(me:lower())
player.create(isHost and 2 or 1, me)
walker.waitForScene(1001, PATIENCE)
local arrival = walker.where()
waitfor(other, PATIENCE)

local function walkAndMount()
    walker.walkTo({x = arrival.x + (isHost and 20 or -20), y = arrival.y + 8})
    setRiding(true)
end

local function watchOtherRide()
    local rider = waitfor(function() return other().hasMount and not other().isMoving and other() end, PATIENCE)
    assert(walker.distance(rider, arrival) > 10, "the other has not walked")
    assert(walker.distance(rider, walker.onServer(rider.eid)) < 2, "the other is not where the server has it")
end

local function watchOtherDismount() waitfor(function() return not other().hasMount end, PATIENCE) end

-- Fails as soon as the player would have to log in again.
local function waitOnBadLine(condition, seconds)
    waitfor(function()
        assert(not player.isShown("LoginUI") and not player.isShown("DisconnectedNetworkPopPanel"), "thrown out")
        return condition()
    end, seconds)
end

-- Every third cut or so hits the map that loads after the one before.
local function breakTheLine()
    local pauses = {2, 10, 5, 3, 8, 2.5, 6, 4, 9, 3.5, 7}
    for i = 0, 2 * #pauses - 1 do
        server("cut")
        local goesOn = lua("return os.clock()") + pauses[i % #pauses + 1]
        waitOnBadLine(function() return lua("return os.clock()") > goesOn end, 20)
    end
end

-- Each step waits for what the other did before it, so neither depends on the other's speed.
if isHost then
    watchOtherRide()
    walkAndMount()
    watchOtherDismount()
    setRiding(false)
    breakTheLine()
    setRiding(true)
    waitfor(function() return not other() end, PATIENCE)
    assert(server("status"):find("players=1", 1, true), "the guest is still there")
else
    walkAndMount()
    watchOtherRide()
    setRiding(false)
    watchOtherDismount()
    waitOnBadLine(function() return other() and other().hasMount end, 240)
end
walker.checkServer()
