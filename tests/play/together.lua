-- One of two clients on one server; together.py starts both and names each in `me`. In turn each
-- walks, rides and dismounts while the other watches. Then the guest leaves, and the host sees him go.
local player = include("lib/player.lua")
local walker = include("lib/walker.lua")

local isHost = me == "Anwen"
local PATIENCE = 90  -- seconds; the other client runs at its own pace

local function other()
    return walker.ask([[
        for _, ghost in ipairs(Core.GhostMgr.Instance:GetGhostsByType(Core.GhostType.GHOST_TYPE_PLAYER)) do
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
    walker.walkTo({x = arrival.x + (isHost and 12 or -12), y = arrival.y + 8})
    setRiding(true)
end

local function watchOtherRide()
    local rider = waitfor(function() return other().hasMount and not other().isMoving and other() end, PATIENCE)
    assert(walker.distance(rider, arrival) > 10, "the other has not walked")
    assert(walker.distance(rider, walker.onServer(rider.eid)) < 2, "the other is not where the server has it")
end

local function watchOtherDismount() waitfor(function() return not other().hasMount end, PATIENCE) end

-- Each step waits for what the other did before it, so neither depends on the other's speed.
if isHost then
    watchOtherRide()
    walkAndMount()
    watchOtherDismount()
    setRiding(false)
    waitfor(function() return not other() end, PATIENCE)
    assert(server("status"):find("players=1", 1, true), "the guest is still there")
else
    walkAndMount()
    watchOtherRide()
    setRiding(false)
    watchOtherDismount()
end
walker.checkServer()
