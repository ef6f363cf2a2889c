-- The block tool on the vault, by its controls. authoring.py starts it, and reads the files.
local player = include("lib/player.lua")

local panel = "Canvas/Panel/"

local function press(name)
    tap(panel .. name)
    wait(0.1)
end

local function markers(root) return lua(("return Core.SceneObject.Find(%q).transform.childCount"):format(root)) end

-- A touch with a key held, on the pixel of a cell.
local function paint(modifier, x, y)
    local pixel = lua(([[
        local point = Core.Vector3((%d + 0.5 - 128) / 4, 0, (-64 - %d - 0.5) / 4)
        point = Core.Camera.Main():WorldToScreen(point)
        return {point.x, point.y}]]):format(x, y))
    hold(modifier, function() tap(pixel[1], pixel[2]) end)
end

waitfor(player.seen(panel .. "Load"), 30)
for name, text in pairs {Map = "1003", Columns = "96", Rows = "80", OffsetX = "-128", OffsetY = "-64"} do
    player.fill(panel .. name, text)
end
press("Load")
press("Grid")
drag(800, 300, 920, 430)
wait(4)
shot("loaded")

press("BlockAll")
local floorless = markers("BlockRoot")
press("BlockBorder")
assert(markers("BlockRoot") > 0 and markers("BlockRoot") < floorless, "the border is a part of the floorless cells")
press("Grid")

paint("Left Ctrl", 36, 50)
paint("Left Ctrl", 37, 50)
assert(markers("BlockRoot") == 12, markers("BlockRoot"))
paint("Left Shift", 39, 50)
assert(markers("BlockRoot") == 9)
press("Measure")
press("Colliders")
assert(markers("ExtraHit") == 9)
shot("measured")
for _, save in ipairs {"Save", "SaveLua", "HeightsAsGrid", "SaveHeights"} do press(save) end

press("Unload")
press("Grid")
assert(markers("BlockRoot") == 0)
press("Open")
assert(markers("BlockRoot") == 9 and markers("MapRoot") > 0)

expecterror("a grid cannot have")
player.fill(panel .. "Rows", "99999999")
press("Grid")
assert(markers("BlockRoot") == 9)

-- The server has the floor's heights from the map's source.
for y = 0, 79 do
    local cells = {}
    for x = 0, 95 do cells[#cells + 1] = (x + 64) .. " " .. (y + 256) end
    log(server("ground 1003 " .. table.concat(cells, " ")))
end
