-- Photographs the maps for the loading window; loading.py runs it.
local player = include("../../tests/play/lib/player.lua")
local walker = include("../../tests/play/lib/walker.lua")

-- The hero stands on the cell; the camera is given as in Data/Maps.lua.
local function photograph(name, scene, cell, distance, height, pitch, yaw)
    walker.put(cell, scene)
    lua(("Core.PlayerDeriveFacade.ResetCameraDistance(%f, %f, Core.Vector3(%f, %f, 0))"):format(distance, height, pitch, yaw))
    wait(3)
    device("size", "1920x1080")
    lua("widgets = Core.SceneObject.Find('UICamera') widgets:SetActive(false)")
    wait(0.05)
    shot(name)
    lua("widgets:SetActive(true)")
    device("size", "640x360")
end

player.enterGame()
server("crowd 0")
lua("Core.SystemSetting.SetSystemPerformance(5)")
photograph("loading_town", 1001, {x = 450, y = 480}, 12, 3, 7, 10)
photograph("loading_reeds", 1002, {x = 222, y = 400}, 10, 2.2, 13, 33)
server("life off")  -- or the Warden comes nearer
photograph("loading_vault", 1004, {x = 292, y = 212}, 7.5, 2.6, 6, 9)  -- nearer, the Warden would be marked
