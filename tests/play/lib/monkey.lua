-- Somebody who taps, drags and presses keys at random: include("lib/monkey.lua")(minutes, seed). Now and
-- then the drawing context is lost, and the server puts the hero elsewhere. It fails when he cannot be brought
-- back into the world.
local player, walker = include("lib/player.lua"), include("lib/walker.lua")
local attend = include("lib/attend.lua")

local keys = {
    "Space", "Tab", "Return", "Escape", "Backspace", "Delete", "Up", "Down", "Left", "Right", "Home", "End",
    "PageUp", "PageDown", "Left Ctrl", "Left Shift", "Left Alt", "`", "F1", "F2", "F3", "F4", "F5", "F6", "F12",
}
for character in ("abcdefghijklmnopqrstuvwxyz0123456789,.-/<"):gmatch(".") do keys[#keys + 1] = character:upper() end

return function(minutes, seed)
    math.randomseed(seed)
    local roll = math.random
    local function point() return roll(0, 1279), roll(0, 719) end
    local function anyKey() return keys[roll(#keys)] end
    local acts = {
        function() tap(point()) end,
        function() tap(point()) end,
        function()
            local x, y = point()
            drag(x, y, point())
        end,
        function() drag(roll(0, 1279), roll(0, 719), roll(0, 1279), roll(0, 719), roll() * 2) end,
        function() key(anyKey()) end,
        function() key("Left Ctrl", anyKey()) end,
        function() hold(anyKey(), function() tap(point()) end) end,
        function() stick(roll(-10, 10), roll(-10, 10), roll() * 3) end,
        function() wait(roll()) end,
    }
    player.enterGame(seed % 3 + 1)
    server("give exp 3000")
    local function now() return lua("return os.clock()") end
    local start = now()
    local nextLook, nextReport = start, start + 600
    while now() < start + minutes * 60 do
        -- Else the next tap might leave the game.
        if player.seen(player.question .. "Ok")() then key("Escape") end
        acts[roll(#acts)]()
        if now() >= nextLook then
            nextLook = now() + roll(60)
            for _ = 1, 200 do
                if attend() then break end
                wait(0.5)
            end
            assert(attend(), "the hero cannot be brought back")
            device("context", "lost")
            shot("world")
            server("goto " .. 1000 + roll(3))
        end
        if now() >= nextReport then
            nextReport = nextReport + 600
            log(("minute %d"):format((now() - start) // 60))
        end
    end
    walker.checkServer()
end
