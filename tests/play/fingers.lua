-- Two thumbs at the same time: the left one steers, the right one fights, and neither disturbs the other.
local player, walker = include("lib/player.lua"), include("lib/walker.lua")

player.enterGame()
for _, order in ipairs {"life off", "crowd 0", "remove monsters", "goto 1001 meadow"} do server(order) end
wait(3)

local isSteered = function() return lua("return Core.MovementFacade.CheckGhostCurInManualOrChangeTo()") end
local target = function() return walker.ask("return hero.m_Target and hero.m_Target.EID") end

-- Pushes the stick with a finger while the function runs.
local function steer(number, x, y, meanwhile)
    finger(number, "began", 250, 250)
    finger(number, "moved", 250 + x, 250 + y)
    wait(0.2)
    meanwhile()
    finger(number, "ended", 250 + x, 250 + y)
    wait(0.1)
end

-- A right thumb that taps three times a second, on the sky over the ground where a tap would start a walk.
local function tapOn(number, seconds)
    local due = 0
    while due < seconds do
        finger(number, "began", 900, 300)
        wait(0.1)
        finger(number, "ended", 900, 300)
        wait(0.23)
        due = due + 0.33
    end
end

-- Each push steers, whichever finger came down first, and lasts until its own finger leaves.
for push = 1, 10 do
    local steering, tapping = push % 2, 1 - push % 2
    finger(tapping, "began", 900, 300)
    wait(0.03 * push)
    steer(steering, 0, push % 4 < 2 and 60 or -60, function()
        assert(isSteered(), "push " .. push .. " is dead")
        finger(tapping, "ended", 900, 300)
        wait(0.1)
        tapOn(tapping, 0.5)
        assert(isSteered(), "push " .. push .. " was cut short")
    end)
    assert(not isSteered(), "push " .. push .. " goes on")
    wait(0.3)
end

-- With another program in front nobody steers, and the thumb has to come down anew.
steer(0, 0, 60, function()
    device("focus", "lost")
    wait(0.1)
    finger(0, "moved", 250, 340)
    wait(0.1)
    assert(not isSteered(), "he walks on without a thumb")
end)
steer(0, 0, 60, function() assert(isSteered(), "the stick is dead afterwards") end)

-- A thumb on the HUD keeps nobody from walking.
local bag = find(player.hud .. "Menu/Bag")
finger(0, "began", bag.x, bag.y)
steer(1, 60, 0, function() assert(isSteered(), "a finger on the HUD holds the stick") end)
finger(0, "moved", 640, 400)
finger(0, "ended", 640, 400)

-- While the hero is steered, the other thumb picks his enemy.
local boar = tonumber(server("spawn 1 20 -4 1 50000"))
wait(1)
steer(0, 0, 60, function()
    local at = walker.onServer(boar)
    local x, y = walker.pixel(at, 0.5)
    finger(1, "began", x, y)
    wait(0.05)
    finger(1, "ended", x, y)
    wait(0.1)
    assert(target() == boar, "the tap on the boar is lost")
    assert(isSteered(), "the tap took the stick away")
    shot("two_thumbs")
end)

-- A quick second tap does not reach what lies behind the window that the first one closes, also when only the
-- server's answer closes it.
server("remove monsters")
local here = player.window("DeadPopPanel", "PopWindowUI") .. "Panel/Here"
for _, delay in ipairs {0, 0.1} do
    server("hurt me 100000")
    waitfor(player.seen(here))
    wait(player.openingSeconds)
    local button = find(here)
    server("delay " .. delay)
    tap(button.x, button.y)
    wait(0.15)
    tap(button.x + 6, button.y - 4)
    wait(1)
    assert(player.isShown("InGameUI") and not player.isShown("ChatWindowUI"), "the second tap has opened the chat")
    server("delay 0")
end
