-- A ride and a jump across the first map, and arrivals in the others: the ground is always there,
-- and no scenery appears on the screen near the hero.
local player = include("lib/player.lua")
local walker = include("lib/walker.lua")

local GROUND_RANGE, POP_RANGE = 45, 25  -- world units from the hero

-- Takes the ids of the units that were shown before, or nil.
local LOOK = [[
    local before = %s
    local scene, camera = Core.GameScene.mainScene, Core.Global.Instance.MainCamera
    local at, size = hero.transform.position, require("LuaLogic/Data/Maps")[scene.sceneID].size
    local function distance(point) return math.sqrt((point.x - at.x) ^ 2 + (point.z - at.z) ^ 2) end
    local seen = {hole = math.huge, pop = math.huge, tiles = #scene.tiles}
    for x = -48, 48, 8 do
        for z = -48, 48, 8 do
            local point = at + Core.Vector3(x, 0, z)
            local ground = scene:GetTileAt(point).terrainRenderer
            local isInMap = math.abs(point.x) < size[1] / 8 and math.abs(point.z) < size[2] / 8
            if isInMap and not (ground and ground.enabled and ground.gameObject.activeSelf) then
                seen.hole = math.min(seen.hole, distance(point))
            end
        end
    end
    local shown = {}
    for _, unit in ipairs(scene.units) do
        local isShown = unit.ins and unit.ins.activeSelf
        if isShown then shown[#shown + 1] = "[" .. unit.createID .. "] = true" end
        if isShown and before and not before[unit.createID] then
            local root = unit.ins.transform  -- of one prop, or of a group of them
            for child = 0, math.max(root.childCount - 1, 0) do
                local point = (root:Child(child) or root).position
                local view = camera:WorldToViewport(point)
                if view.z > 0 and math.abs(view.x - 0.5) < 0.5 and math.abs(view.y - 0.5) < 0.5
                    and distance(point) < seen.pop then
                    seen.pop, seen.popped = distance(point), unit.prePath
                end
            end
        end
    end
    seen.shown = "{" .. table.concat(shown, ",") .. "}"
    return seen]]

local nearestPop = math.huge

-- Looks at each frame until `isOver` says so.
local function watch(where, isOver)
    local seen = {}
    waitfor(function()
        seen = walker.ask(LOOK, seen.shown)
        assert(seen.hole > GROUND_RANGE, ("%s: no ground %.0f units away"):format(where, seen.hole))
        assert(seen.pop > POP_RANGE, ("%s: %s appeared %.0f units away"):format(where, seen.popped, seen.pop))
        nearestPop = math.min(nearestPop, seen.pop)
        return isOver()
    end, 60)
    assert(seen.tiles < 30, "tiles that are out of range stay")
    shot(where)
end

local function frames(count)
    return function()
        count = count - 1
        return count == 0
    end
end

player.enterGame()
watch("arrival", frames(60))
server("life off")
server("ride me on")
waitfor(function() return walker.where().isRiding end)
for _, mark in ipairs({"square", "hilltop", "pier", "bridge", "stones"}) do
    local goal = walker.mark(mark)
    walker.setOut(goal)
    watch(mark, function() return walker.distance(walker.where(), goal) < 4 end)
end

-- From the frame after the hero was put elsewhere.
local pier = walker.mark("pier")
server(("goto 1001 %d %d"):format(pier.x, pier.y))
waitfor(function() return walker.distance(walker.where(), pier) < 4 end)
watch("put", frames(60))

-- From the frame in which the loading window has gone. The last of these is a fast switch.
for _, scene in ipairs({1002, 1003, 1004}) do
    server("goto " .. scene)
    walker.waitForScene(scene)
    watch("scene " .. scene, frames(90))
end
log(("the nearest scenery appeared %.0f units away"):format(nearestPop))
walker.checkServer()
