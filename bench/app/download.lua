-- The stages of download.py.
local startup = include("lib/startup.lua")
local function now() return lua("return Core.Stopwatch.Now()") end

if stage == "update" then
    local page = startup.panel .. "Hotfix"
    local function isShown() return find(page) and find(page).active end
    waitfor(isShown, 60)
    local start = now()
    waitfor(function() return not isShown() end, 120)
    log("update = " .. now() - start)
else
    startup.reach(10, 60)
    wait(1)  -- the title's own first frames
    lua("Core.Stopwatch.longestFrame = 0")
    local function appliedPack() return lua("return Core.ZipIDConfig.Instance.MaxZipID") end
    assert(appliedPack() < 3, "the download is still running")
    waitfor(function() return appliedPack() == 3 end, 60)
    log("longest frame = " .. lua("return Core.Stopwatch.longestFrame"))
    lua("Core.Stopwatch.longestFrame = 0")
    wait(6)  -- about as long again
    log("longest frame afterwards = " .. lua("return Core.Stopwatch.longestFrame"))
end
