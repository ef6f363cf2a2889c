-- From the first frame to the login window, and how long windows take to open.
waitfor(function() return find("UIRoot/FirstUI/LoginInterim(Clone)") end, 60)
log(("from start to login %27.1f ms"):format(lua("return Core.Stopwatch.Now()")))
wait(2)
log(("longest frame until then %22.1f ms"):format(lua("return Core.Stopwatch.longestFrame")))

lua([[
    windows = Core.UIMgr.Instance
    for _, window in ipairs {"LoginUI", "LoginInterim"} do windows:KillWindow(window) end
    Core.GameStateMgr.SetStateInt(4)
    function open(window)
        local before = Core.Stopwatch.Now()
        OpenWindow(window)
        return Core.Stopwatch.Now() - before
    end
    function count(transform)
        local all = 1
        for i = 0, transform.childCount - 1 do all = all + count(transform:Child(i)) end
        return all
    end
]])
for _, window in ipairs { "InGameUI", "BagSysWindowUI", "RankListWindowUI" } do
    lua("windows:KillWindow('" .. window .. "')")
    wait(1)
    local first = lua("return open('" .. window .. "')")
    local objects = lua("return count(windows:GetBaseUI(Core.UIMgr.GetUIWindowIdx('" .. window .. "')).transform)")
    local again = 1e9
    for _ = 1, 20 do
        lua("windows:PopUIEx('" .. window .. "')")
        wait(0.5)
        again = math.min(again, lua("return open('" .. window .. "')"))
        wait(0.5)
    end
    log(("%-17s %4d objects: opened first in %5.2f ms, again in %5.2f ms"):format(window, objects, first, again))
end
