-- From the first frame to the login window, and how long windows take to open.
waitfor(function() return find("UIRoot/FirstUI/LoginInterim(Clone)") end, 60)
log("login = " .. lua("return Core.Stopwatch.Now()"))
wait(2)
log("longest frame = " .. lua("return Core.Stopwatch.longestFrame"))

include("../../tests/play/lib/player.lua").enterGame()
lua([[
    windows = Core.UIMgr.Instance
    function open(window)
        local before = Core.Stopwatch.Now()
        OpenWindow(window)
        return Core.Stopwatch.Now() - before
    end
]])
for _, window in ipairs { "InGameUI", "BagSysWindowUI", "RankListWindowUI" } do
    lua("windows:KillWindow('" .. window .. "')")
    wait(1)
    local first = lua("return open('" .. window .. "')")
    local again = 1e9
    for _ = 1, 20 do
        lua("windows:PopUIEx('" .. window .. "')")
        wait(0.5)
        again = math.min(again, lua("return open('" .. window .. "')"))
        wait(0.5)
    end
    log(window .. " first = " .. first)
    log(window .. " again = " .. again)
end
