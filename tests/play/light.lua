-- The title and the town at each quality, which is kept as a setting.
local player = include("lib/player.lua")

local function shootEachQuality(name)
    for _, performance in ipairs {1, 3, 5} do
        lua(("Core.SystemSetting.SetSystemPerformance(%d)"):format(performance))
        assert(lua("return Core.Quality.Level()") == performance // 2)
        wait(0.1)
        shot(name .. "-" .. performance)
    end
end

player.waitForTitle()
wait(2)
assert(lua("return Core.Quality.Level() == 2 and not Core.SystemSetting.Haskey(105, false)"), "the first quality")
shootEachQuality("1-title")
player.openLogin()
player.logIn()
player.create(1)

-- Shaders are warmed up in the last frame of the loading window: the world must be there by then.
local wasReady
waitfor(function()
    if player.isShown("InGameUI") then return true end
    wasReady = player.isShown("LoadWindowUI") and find("MapRoot/0_0_0_0")
        and lua("return Core.Global.Instance.Camera_Game.activeSelf")
end, 15)
assert(wasReady, "the town is drawn behind the loading window")
wait(4)
shootEachQuality("2-arrival")
