-- The connection breaks after every few bytes between the realm's window and the world. Each time the
-- player is told, and can log in again, or is back by himself once the map loads.
local player = include("lib/player.lua")
local seen = player.seen

local function received() return lua("return Core.NetManager.Instance.m_nGetDataAll") end
local function leave()
    wait(0.5)
    player.beKicked()
end

-- Goes as far as it can, and returns how that ended. `onConnect` runs once the server has the connection.
local function enter(onConnect)
    wait(1.5)  -- the way back to the login takes a second
    if not seen(player.prepare .. "Enter")() then player.logIn() end
    server("delay 0.05")  -- so that not even the greeting leaves before `onConnect`
    player.press(player.prepare .. "Enter")
    waitfor(function() return server("status"):find("connections=1", 1, true) end)
    server("delay 0")
    onConnect()
    local hasChosen = false
    return waitfor(function()
        if seen(player.lost .. "Ok")() then return "popup" end
        if player.isInGame() then return "game" end
        if not hasChosen and seen(player.characters .. "Enter")() then
            hasChosen = true
            key("Down")
            key("Return")
        end
    end, 20)
end

server("life off")  -- so that each way into the game takes the same bytes
player.enterGame()
leave()
local before = received()
assert(enter(function() end) == "game")
local length = received() - before
leave()

local ends = {popup = 0, game = 0}
local after = 0
while after < length do
    before = received()
    local outcome = enter(function() server("cut " .. after) end)
    ends[outcome] = ends[outcome] + 1
    if outcome == "popup" then
        player.press(player.lost .. "Ok")
    else
        -- The way differs by a few messages from time to time, and may have ended before the cut.
        if received() - before < after then server("cut") end  -- now, and not in the middle of the kick
        player.told("connected again", 15)
        leave()
    end
    after = after + (outcome == "popup" and 13 or 131)  -- once the map loads, one message is like another
end
log(("%d cuts ended in the popup, %d in the game"):format(ends.popup, ends.game))
assert(ends.popup > 3 and ends.game > 3)

assert(enter(function() end) == "game")
local status = server("status")
assert(status:find("players=1 faults=0", 1, true), status)
