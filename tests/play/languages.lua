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

player.enterGame()
assert(find("Menu/Settings/Text").text == "Einstellungen", "the language is not there")

player.press(player.hud .. "Panels/PkMode")
fits("pk", player.window("PKModePopPanel", "PopWindowUI") .. "Frame/Rivals")
player.press(player.window("PKModePopPanel", "PopWindowUI") .. "Frame/Close")

lua("OpenWindow('SilentDownloadAwardPanel')")
fits("downloads", "SilentDownloadAwardPanel(Clone)/Frame/Close")
player.press("SilentDownloadAwardPanel(Clone)/Frame/Close")

server("life off")
server("hurt me 100000")
fits("death", player.window("DeadPopPanel", "PopWindowUI") .. "Panel/Here")
