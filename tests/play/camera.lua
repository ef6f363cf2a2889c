-- The camera's image effects in the running game: the profiles, the world behind a window at both
-- qualities, and what scripts can add.
local player = include("lib/player.lua")

player.waitForTitle()
wait(2)
shot("1-title")
player.enterGame(2)
wait(2)
lua([[
    camera = Core.Global.Instance.Camera_Game
    Core.SystemSetting.SetSystemPerformance(5)
]])
shot("2-arrival")

-- Behind the bag the world is a blurred picture. Only at high quality is it still drawn.
for _, performance in ipairs {5, 1} do
    lua(("Core.SystemSetting.SetSystemPerformance(%d)"):format(performance))
    player.press("Menu/Bag")
    wait(1)
    assert(find("UIRoot/ScreenCapture").active, "the picture is shown")
    assert(lua("return camera.activeSelf") == (performance == 5))
    shot("3-bag-" .. performance)
    key("Escape")
    wait(1)
    assert(lua("return camera.activeSelf") and not find("UIRoot/ScreenCapture").active, "the world is back")
end
lua("Core.SystemSetting.SetSystemPerformance(5)")

lua("Core.Global.Instance.MotionBlur:Show(0.5)")
wait(0.3)
shot("4-motion-blur")
wait(0.3)
assert(not lua("return Core.Global.Instance.MotionBlur.enabled"), "it ends by itself")

lua("Core.GameMain.Instance:changeCameraBlur(6)")
shot("5-camera-blur")
lua("Core.GameMain.Instance:changeCameraBlur(0)")

-- An effect tuned by key: the values that it writes back are changed and loaded again.
lua([[focus = camera:Add("AdvanceDepthOfField")]])
wait(0.1)
assert(lua("return focus.matParams[1].key") == "_pFocalLength")
lua([[
    focus.varData:SetFloat("_pFocalLength", 6.8)
    focus:LoadParams()
    Core.SceneObject.Instantiate(Core.ResourceManager.Instance:LoadBundle("ResFile/Effect/Weather/Rain", true, false))
]])
wait(1)
assert(lua("return focus.focalLength < 7 and focus.aperture == 0.5"))
shot("6-depth-of-field-and-rain")
