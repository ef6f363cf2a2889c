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

local function perform()
    local from = walker.where()
    walker.walkTo({x = from.x + (isHost and 12 or -12), y = from.y + 8})
    wait(3)
    player.press(player.hud .. "Switches/Mount", PATIENCE)
    waitfor(function() return walker.where().isRiding end, PATIENCE)
    wait(6)
    player.press(player.hud .. "Switches/Mount", PATIENCE)
    waitfor(function() return not walker.where().isRiding end, PATIENCE)
end

local function watch(from)
    local rider = waitfor(function() return other().hasMount and not other().isMoving and other() end, PATIENCE)
    assert(walker.distance(rider, from) > 10, "the other has not walked")
    assert(walker.distance(rider, walker.onServer(rider.eid)) < 2, "the other is not where the server has it")
    wait(1)
    shot(me .. "-sees-a-rider")
    waitfor(function() return not other().hasMount end, PATIENCE)
end

player.openLogin()
player.logIn(me:lower())
player.create(isHost and 2 or 1, me)
walker.waitForScene(1001, PATIENCE)
local arrival = walker.where()
waitfor(other, PATIENCE)

-- The guest begins: the host may stand in the world before the guest's loading window has gone.
if isHost then
    watch(arrival)
    perform()
    waitfor(function() return not other() end, PATIENCE)
    assert(server("status"):find("players=1", 1, true), "the guest is still there")
else
    waitfor(function() return server("status"):find("players=2", 1, true) end, PATIENCE)
    wait(6)  -- the host's loading window may still be open
    perform()
    watch(arrival)
end
walker.checkServer()
