-- In a language whose texts are two fifths longer no word breaks, no text leaves its button and no sentence is
-- cut, in any window. languages.py also plays the scripts that lead through the other windows.
local player = include("lib/player.lua")
local fitsAllScreens = include("lib/screens.lua")

local function fits(name, path)
    waitfor(player.seen(path))
    wait(0.6)
    shot(name)
    fitsAllScreens(name, true)
end

local repair = "UIRoot/StartupProgressPanel(Clone)/RepairClient/Message/btnCancel"
fits("repair", repair)
tap(repair)
player.enterGame()
assert(find("Menu/Settings/Text").text == "Einstellungen", "the language is not there")

player.press(player.hud .. "Panels/PkMode")
fits("pk", player.window("PKModePopPanel", "PopWindowUI") .. "Frame/Rivals")
player.press(player.window("PKModePopPanel", "PopWindowUI") .. "Frame/Close")

lua("OpenWindow('SilentDownloadAwardPanel')")
fits("downloads", "SilentDownloadAwardPanel(Clone)/Frame/Close")
player.press("SilentDownloadAwardPanel(Clone)/Frame/Close")

for _, window in ipairs {"NewApkDowmPanel", "GMPanel"} do
    lua(("OpenWindow('%s')"):format(window))
    fits(window, window .. "(Clone)/Frame/Close")
    player.press(window .. "(Clone)/Frame/Close")
end

server("life off")
server("give exp 1000")
wait(4)
player.press("Menu/Hero")
player.press(player.hero .. "Frame/Tabs/Button2")
fits("legend", player.hero .. "Btn_Close/Image")
tap(player.hero .. "Btn_Close/Image")

server("refuse on")
server("cut")
waitfor(function()
    local attempt = find(player.waiting .. "Reconnect/Attempt")
    return attempt and attempt.active
end)
wait(0.3)
shot("reconnect")
fitsAllScreens("reconnect", true)
server("refuse off")
waitfor(player.seen("Menu/Hero"), 30)

server("hurt me 100000")
fits("death", player.window("DeadPopPanel", "PopWindowUI") .. "Panel/Here")
