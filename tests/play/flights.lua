-- Whatever a camera flight or the tutorial meets, the player gets the game back.
local player = include("lib/player.lua")
local walker = include("lib/walker.lua")
local flight = include("lib/flight.lua")

local function overlay() return find("IconFrame") end

local function checkSteering()
    wait(1)  -- a fade covers the screen
    local before = walker.where()
    stick(0, 1, 0.5)
    assert(walker.distance(before, walker.where()) > 4, "the stick does not steer")
end

-- The server asks for the story by an attribute.
local function fly()
    server("attr me player_animation 0")
    server("attr me player_animation 1")
    flight.waitForStart()
    wait(1)
end

server("veterans off")
server("life off")
player.openLogin()
player.logIn()
player.create()

log("skipped")
flight.waitForStart()
wait(1)
tap("Top/Skip")
flight.waitForEnd()

log("a tutorial whose control has gone")
waitfor(overlay)
lua([[Core.SceneObject.Find("Menu/Bag"):SetActive(false)]])
waitfor(function() return not overlay() end, 1)
checkSteering()

log("a second flight")
fly()
fly()
flight.waitForEnd(12)
checkSteering()

log("a change of map")
fly()
server("goto 1002")
walker.waitForScene(1002)
flight.waitForEnd()
checkSteering()

log("a death")
walker.put({x = 448, y = 488}, 1001)
fly()
server("hurt me 100000")
waitfor(function() return not flight.state().isFlying end, 1)
player.press("Panel/Here")
wait(1)
flight.waitForEnd()
checkSteering()

log("a boss that goes, and one that never comes")
server("goto 1004")
flight.waitForStart()
wait(1)
server("remove monsters")
flight.waitForEnd()
wait(3.5)  -- the countdown
lua("Core.VeltExtend.PlayFbxCameraAnimation(1004)")
assert(not player.isInGame())
waitfor(player.isInGame, 6)
wait(0.5)
flight.waitForEnd()
checkSteering()

log("a cut")
walker.put({x = 448, y = 488}, 1001)
fly()
server("cut")
waitfor(function() return not flight.state().isFlying end, 1)
waitfor(player.seen(player.lost .. "Ok"))
wait(0.5)
shot("cut")
tap(player.lost .. "Ok")
player.returnToGame()
walker.waitForScene(1001)
flight.checkNone()
flight.waitForEnd()
checkSteering()
walker.checkServer()
