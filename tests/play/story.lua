-- A new character's first minutes: the flight over the town, the tutorial and the world map.
local player = include("lib/player.lua")
local walker = include("lib/walker.lua")
local flight = include("lib/flight.lua")
local fitsAllScreens = include("lib/screens.lua")

local map = player.window("MapWindowUI", "SecondUI")

local function fits(name)
    wait(0.6)
    shot(name)
    fitsAllScreens(name, true)
    player.checkSizes(name)
end

server("veterans off")
player.openLogin()
player.logIn()
player.create(2, "Wren")

-- ---- the flight ----

flight.waitForStart()
local during = flight.state()
assert(not during.showsActors and not during.playsMusic and not player.isShown("InGameUI"))
for i = 1, 5 do
    wait(1.8)
    shot("flight" .. i)
end
fitsAllScreens("flight", true)
flight.waitForEnd(3)

-- ---- the tutorial ----

local function overlay() return find("IconFrame") end

local function followGuide(name)
    waitfor(player.seen("IconFrame"))
    fits(name)
    tap("IconFrame")
end

waitfor(overlay)
wait(1)
local before, hero = walker.where(), find("Menu/Hero")
tap(hero.x, hero.y)
tap(640, 500)
wait(1)
assert(not player.isShown("CharPropWindowUI") and walker.distance(before, walker.where()) == 0, "the guide blocks nothing")

server("journal")
followGuide("guide1")
waitfor(function() return player.isShown("BagSysWindowUI") end)
followGuide("guide2")
waitfor(function() return player.isShown("InGameUI") end)
waitfor(overlay)
fits("guide3")
assert(#walker.sent("MsgFuncDataOperatorRequest") == 1, "what takes the last hint away brings the guide back")
tap(player.hud .. "Quest")  -- which the hint is about
wait(0.2)
assert(not overlay(), "the last hint stays")
waitfor(function() return player.isShown("NPCWindowUI") end)
assert(#walker.sent("MsgFuncDataOperatorRequest") == 1, "the guide ends once")
player.press("NPCWindowUI(Clone)/Panel/Close")
before = walker.where()
stick(0, -1, 1)
assert(walker.distance(before, walker.where()) > 8, "the stick does not steer")

-- ---- neither comes a second time ----

player.logInAgain()
walker.waitForScene(1001)
flight.checkNone()
assert(not overlay(), "the guide comes again")

-- ---- the maps ----

local function tapBlock(scene)
    local block = waitfor(function() return find("Blocks/" .. scene .. "/touch_img") end)
    wait(0.5)
    tap(block.x, block.y)
end

local function markerX() return lua([[return Core.SceneObject.Find("Marker").transform.localPosition.x]]) end

wait(3)  -- for the map's name to go
player.press("Menu/Map")
fits("worldmap")

server("journal")
tapBlock(1002)
waitfor(player.seen(player.question .. "Ok"))
fits("locked")
assert(find(player.question .. "Text").text:find("5"), "a locked place does not say why")
tap(player.question .. "Ok")
player.press(map .. "Close")
assert(#walker.sent("MsgFuncDataOperatorRequest") == 0)

server("give exp 1000")
player.press("Menu/Map")
waitfor(function() return #walker.sent("MsgFuncDataOperatorRequest") == 1 end, 1)
wait(0.3)
shot("unlocked")
server("journal")
tapBlock(1002)
waitfor(player.seen(player.question .. "Ok"))
fits("travel")
local home = markerX()
tap(player.question .. "Ok")
wait(1)
shot("marker")
assert(markerX() > home + 50 and #walker.sent("MsgFuncDataOperatorRequest") == 0, "the marker travels first")
tapBlock(1003)
assert(not player.seen(player.question .. "Ok")(), "a second tap asks again")
key("Escape")  -- he goes all the same
walker.waitForScene(1002)
assert(#walker.sent("MsgFuncDataOperatorRequest") == 1)
assert(not player.isShown("MapWindowUI"))
wait(1)
shot("arrived")

-- A tap on a place of this land walks there.
player.press("Menu/Map")
player.press(map .. "Flip")
wait(2)
fits("places")
player.press("List/View/Content/Row")
walker.waitAt({x = 276, y = 390}, 20, 16)

-- ---- the boss ----

server("life off")
server("goto 1004")
flight.waitForStart()
assert(flight.state().showsActors and not player.isShown("InGameUI"))
for i = 1, 3 do
    wait(1.2)
    shot("warden" .. i)
end
flight.waitForEnd()

-- The countdown holds him, and then tells the server.
server("journal")
before = walker.where()
wait(0.4)
shot("countdown")
stick(0, 1, 1.5)
assert(walker.distance(before, walker.where()) == 0, "he walks during the countdown")
waitfor(function() return not player.isShown("GuildDuplicatePreTime") end, 2)
stick(0, 1, 0.5)
assert(walker.distance(before, walker.where()) > 4 and #walker.sent("MsgSceneCountDownOverRequest") == 1)

-- It comes at the next visit too, without the flight.
walker.put({x = 448, y = 488}, 1001)
server("goto 1004")
waitfor(function() return player.isShown("GuildDuplicatePreTime") end)
walker.checkServer()
