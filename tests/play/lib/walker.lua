-- Where the hero is, and how a player gets him elsewhere: local walker = include("lib/walker.lua")
-- Places are the server's cells, four to a world unit; `x` grows to the east and `y` to the south.
local walker = {}

local prelude = [[
    local hero = Core.GhostMgr.Instance.Player
    local cells = Core.ClientAndServerCoordinateConverter
]]
-- Runs code that may use `hero`, the local player's actor, and `cells`, the converter.
function walker.ask(code, ...) return lua(prelude .. code:format(...)) end

function walker.distance(a, b) return math.sqrt((a.x - b.x) ^ 2 + (a.y - b.y) ^ 2) end

-- As the client has it: scene, x, y, height, yaw, isMoving, isRiding. Nil without a hero.
function walker.where()
    return walker.ask([[
        if not hero then return end
        local at = hero.transform.position
        local cell = cells.ClientToServer(at)
        return {scene = Core.GameSceneManager.Instance.SceneId, x = cell.x, y = cell.y, height = at.y,
            yaw = hero.transform.euler.y, isMoving = Core.MovementFacade.CurInMoving(hero),
            isRiding = Core.PlayerDeriveFacade.OnRide()}]])
end

local function fields(text)
    local values = {}
    for name, value in text:gmatch('(%w+)"?[=:](%-?%d+)') do values[name] = tonumber(value) end
    return values
end

-- As the server has it: eid, scene, x, y, dir, hp, level, speed. `who` is an entity id; else the hero.
function walker.onServer(who) return fields(server("where " .. (who or "me"))) end

-- The client's messages of that name since server("journal"), each with its fields and its `time`.
function walker.sent(message)
    local list = {}
    for time, rest in server("journal " .. message):gmatch("([%d.]+)([^;]*);") do
        local entry = fields(rest)
        entry.time = tonumber(time)
        list[#list + 1] = entry
    end
    return list
end

-- A named place of `marks` in Data/Maps.lua, in the present scene unless one is given.
function walker.mark(name, scene)
    local cell = lua(("return require('LuaLogic/Data/Maps')[%d].marks.%s"):format(scene or walker.where().scene, name))
    return {x = cell[1], y = cell[2]}
end

-- The pixel that shows the ground of a cell, or a point so many units above it.
function walker.pixel(cell, above)
    return table.unpack(walker.ask([[
        local point = cells.ServerToClient(Core.Vector2(%f, %f)) + Core.Vector3(0, %f, 0)
        point = Core.Global.Instance.MainCamera:WorldToScreen(point)
        return {point.x, point.y}]], cell.x, cell.y, above or 0))
end

-- Taps the ground of a cell that is on the screen.
function walker.tapCell(cell) tap(walker.pixel(cell)) end

-- Waits until the hero stands in that scene with the HUD shown.
function walker.waitForScene(scene, seconds)
    waitfor(function()
        local at = walker.where()
        return at and at.scene == scene and lua([[return Core.GameStateMgr.getStateInt() == 4 and
            Core.UIMgr.Instance:GetUIStateEx("InGameUI") and not Core.UIMgr.Instance:GetUIStateEx("LoadWindowUI")]])
    end, seconds or 15)
end

-- Waits until the hero has stopped within `cells` (2 unless given) of the cell, and returns where he is.
function walker.waitAt(cell, seconds, cells)
    local ok = pcall(waitfor, function()
        local at = walker.where()
        return not at.isMoving and walker.distance(at, cell) <= (cells or 2)
    end, seconds or 60)
    local at = walker.where()
    if not ok then error(("the hero is at %.1f,%.1f, not at %d,%d"):format(at.x, at.y, cell.x // 1, cell.y // 1), 2) end
    return at
end

-- Starts a path walk to a cell of the present scene, as the game's links and maps do.
function walker.setOut(cell)
    walker.ask("Core.MovementFacade.StartAutoMoveTo(hero, cells.ServerToClient(Core.Vector2(%f, %f)))", cell.x, cell.y)
end

function walker.walkTo(cell, seconds)
    walker.setOut(cell)
    return walker.waitAt(cell, seconds)
end

-- Lets the server put the hero on a cell or a mark, in the present scene unless one is given.
function walker.put(place, scene)
    scene = scene or walker.where().scene
    local cell = type(place) == "string" and walker.mark(place, scene) or place
    assert(server(("goto %d %d %d"):format(scene, cell.x, cell.y)) == "ok", "the server refuses that place")
    walker.waitForScene(scene)
    walker.waitAt(cell, 5)
    wait(0.5)
end

-- Fails when the server has seen anything wrong.
function walker.checkServer()
    local status = server("status")
    assert(status:find("faults=0", 1, true), status)
end

return walker
