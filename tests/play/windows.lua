-- Windows as a player meets them: the main window, the bag, a question, the heroes and the wait for the
-- server; and a thousand of each, which leave nothing behind.
waitfor(function() return lua("return AllScriptsRun") end, 20)
-- The pictures are in when the last tables are.
local shows = 'return Core.UIMgr.ILMethodHelper.GetILStaticMethod("Hotfix.HotfixEntry", "Report", 0):Run()'
waitfor(function() return lua(shows):find("started 6") end, 20)
wait(1)

-- A place to look at, as long as the client does not bring the player there.
lua([[
    UI, windows = Core.UIMgr, Core.UIMgr.UIMgr.Instance
    local function make(path)
        return UI.SceneObject.Instantiate(UI.ResourceManager.Instance:LoadBundle("ResFile/" .. path, true, false))
    end
    local function empty() return UI.SceneObject.Instantiate(UI.SceneObject.Find("MapRoot")) end
    make("Model/Scene/Clearing")
    make("Model/Player/Assassin")
    local sun = empty():Add("Light")
    sun.transform.euler = UI.Vector3(40, 38, 0)
    sun.kind, sun.color, sun.intensity = UI.LightKind.Directional, UI.Color(1, 0.94, 0.8, 1), 0.82
    local eye = empty()
    eye:Add("Camera")
    eye.transform.position = UI.Vector3(0, 5, -7)
    eye.transform.euler = UI.Vector3(24, 0, 0)
    local air = UI.RenderSettings.Current()
    air.ambientLight, air.ambientEquator = UI.Color(0.62, 0.7, 0.84, 1), UI.Color(0.6, 0.59, 0.64, 1)
    air.ambientGround = UI.Color(0.5, 0.45, 0.42, 1)
    air.sky = UI.ResourceManager.Instance:LoadBundle("ResFile/Model/Scene/Sky", true, false)

    PlayerMediator.Change {
        name = "Maren", level = 12, calling = 3, coins = 1840, gems = 35,
        health = {438, 520}, spirit = {96, 180}, experience = {640, 1000},
    }
    UI.GameStateMgr.SetStateInt(4)
]])
-- The login is over.
lua("for _, window in ipairs {'LoginUI', 'LoginInterim'} do windows:KillWindow(window) end")
local function isShown(window) return lua(("return windows:GetUIStateEx('%s')"):format(window)) end

lua("OpenWindow('InGameUI')")
wait(1)
shot("hud")

-- A tap on the menu opens the bag in place of the main window.
tap("Menu/Bag")
wait(1)
assert(isShown("BagSysWindowUI") and not isShown("InGameUI"))
shot("bag")

tap("Details/Use")
wait(1)
shot("question")
tap("Panel/Ok")
wait(0.5)
assert(lua("return ItemMediator.List()[1].count") == 11, "the oil was used")

key("Escape")
wait(0.5)
assert(isShown("InGameUI") and not isShown("BagSysWindowUI"), "the back key leads back")

tap("Menu/Ranks")
wait(1)
shot("heroes")
drag(640, 200, 640, 520, 0.3)
wait(1)
shot("heroes_below")
tap("RankListWindowUI(Clone)/Frame/Close")
wait(0.5)
assert(isShown("InGameUI"))

lua("windows:PushUIEx('WaitPopPanel', 2, {30})")
wait(0.7)
shot("wait")
lua("windows:PopUIEx('WaitPopPanel')")

-- Opening and closing them all a thousand times leaves the client as it was.
local use = [[
    for _ = 1, %d do
        for _, window in ipairs {"BagSysWindowUI", "RankListWindowUI", "NorPopPanel"} do
            OpenWindow(window, "?", 0)
            windows:PopUIEx(window)
        end
    end
    UI.LuaComponent.LuaGC()
    return collectgarbage("count")
]]
lua(use:format(20))
wait(0.5)
local before = lua(use:format(1))
lua(use:format(1000))
wait(0.5)
local after = lua(use:format(1))
assert(after < before + 16, ("the scripts hold %.1f KB, and held %.1f KB"):format(after, before))
assert(isShown("InGameUI"))

-- A minute later they are gone.
wait(65)
local left = lua("local names = '' for _, window in ipairs(windows:GetAllUIs()) do names = names .. window.uiNameIdx .. ' ' end return names")
assert(left == "2 ", "there are still the windows " .. left)
log("windows are shown")
