-- A ride across the first map: the ground is always there, and no scenery appears near the hero.
local player = include("lib/player.lua")
local walker = include("lib/walker.lua")

local GROUND_RANGE, POP_RANGE = 45, 25  -- world units from the hero

-- Returns how far the nearest hole is, and the nearest thing on the screen that has just appeared.
local WATCH = [[
    local scene, camera = Core.GameScene.mainScene, Core.Global.Instance.MainCamera
    local at, hole, pop, popped = hero.transform.position, math.huge, math.huge, ""
    local function distance(point) return math.sqrt((point.x - at.x) ^ 2 + (point.z - at.z) ^ 2) end
    for x = -48, 48, 8 do
        for z = -48, 48, 8 do
            local point = at + Core.Vector3(x, 0, z)
            local ground = scene:GetTileAt(point).terrainRenderer
            local isInMap = math.max(math.abs(point.x), math.abs(point.z)) < 112
            if isInMap and not (ground and ground.enabled and ground.gameObject.activeSelf) then
                hole = math.min(hole, distance(point))
            end
        end
    end
    local before, shown = ShownUnits, {}
    for _, unit in ipairs(scene.units) do
        shown[unit.createID] = unit.ins and unit.ins.activeSelf
        if before and shown[unit.createID] and not before[unit.createID] then
            local root = unit.ins.transform  -- of one prop, or of a group of them
            for child = 0, math.max(root.childCount - 1, 0) do
                local point = (root:Child(child) or root).position
                local view = camera:WorldToViewport(point)
                if view.z > 0 and math.abs(view.x - 0.5) < 0.5 and math.abs(view.y - 0.5) < 0.5
                    and distance(point) < pop then
                    pop, popped = distance(point), unit.prePath
                end
            end
        end
    end
    ShownUnits = shown
    return {hole, pop, popped, #scene.tiles}]]

local nearestPop, mostTiles = math.huge, 0
local function ride(mark)
    local goal = walker.mark(mark)
    walker.setOut(goal)
    waitfor(function()
        local hole, pop, popped, tiles = table.unpack(walker.ask(WATCH))
        assert(hole > GROUND_RANGE, ("no ground %.0f units away, on the way to %s"):format(hole, mark))
        if pop < POP_RANGE then log(("%s appeared %.0f units away"):format(popped, pop)) end
        nearestPop, mostTiles = math.min(nearestPop, pop), math.max(mostTiles, tiles)
        return walker.distance(walker.where(), goal) < 4
    end, 60)
    shot(mark)
end

player.enterGame()
shot("arrival")
server("life off")
server("ride me on")
waitfor(function() return walker.where().isRiding end)
for _, mark in ipairs({"square", "hilltop", "pier", "bridge", "stones"}) do ride(mark) end
log(("nearest appearance: %.0f units; at most %d tiles"):format(nearestPop, mostTiles))
assert(mostTiles < 30, "tiles that are out of range stay")
walker.checkServer()
