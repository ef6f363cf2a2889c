-- The drawing context goes, as on a phone that had the game in the background: during the start and a map's
-- loading, at the title, in the world and with windows open. All comes back as it was.
local player, walker = include("lib/player.lua"), include("lib/walker.lua")

local boxes = {}
for row = 0, 8 do
    for column = 0, 15 do boxes[#boxes + 1] = {column * 80, row * 80, column * 80 + 80, row * 80 + 80} end
end

-- What moves changes a box or two from one frame to the next.
local function lose(place)
    shot(place .. "_before")
    local before = colors(boxes)
    for _ = 1, 2 do
        device("context", "lost")
        wait()
        local after, different = colors(boxes), 0
        for i, color in ipairs(before) do
            local distance = 0
            for part = 1, 3 do distance = distance + math.abs(color[part] - after[i][part]) end
            if distance > 0.1 then different = different + 1 end
        end
        shot(place .. "_after")
        assert(different <= 4, ("%s: %d of %d places look different"):format(place, different, #boxes))
    end
end

device("context", "lost")
wait(0.2)
device("context", "lost")
player.waitForTitle()
lose("title")

player.openLogin()
player.logIn()
player.create()
for i = 1, 10 do
    device("context", "lost")
    shot("loading" .. i)
    wait(0.1)
end
waitfor(function() return player.isShown("InGameUI") end, 15)
server("life off")
walker.put("meadow")
wait(3)
lose("world")

tap("Menu/Bag")
wait(1)
lose("bag")
key("Escape")
wait(1)
lose("hud")

-- The next map is asked for in the frame of the loss, and the context goes again while it loads.
for _, scene in ipairs {1002, 1001} do
    device("context", "lost")
    server("goto " .. scene)
    waitfor(player.seen(player.loading .. "Ratetext"))
    device("context", "lost")
    waitfor(function() return player.isInGame() and player.isShown("InGameUI") end, 20)
    wait(3)
    lose("map" .. scene)
end
