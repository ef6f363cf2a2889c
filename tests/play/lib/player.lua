-- What a player does in most play scripts: local player = include("lib/player.lua")
local player = {}

-- The path of a window's object, with a slash at its end.
function player.window(name, layer) return "UIRoot/" .. (layer or "FirstUI") .. "/" .. name .. "(Clone)/" end

-- A condition for waitfor: the widget can be tapped.
function player.seen(path)
    return function()
        local found = find(path)
        return found and found.x
    end
end

-- Waits for a widget and taps it. A window that opens takes no touches for a moment.
function player.press(path, seconds)
    waitfor(player.seen(path), seconds or 5)
    wait(0.45)
    tap(path)
end

function player.write(text)
    for letter in text:gmatch(utf8.charpattern) do key(letter) end
end

function player.isShown(window) return lua(("return Core.UIMgr.Instance:GetUIStateEx('%s')"):format(window)) end

-- From the first frame until the start-up is over.
function player.waitForTitle()
    waitfor(player.seen(player.window("LoginInterim") .. "News"), 20)
    wait(0.5)
end

-- From the first frame to the HUD, with a new account and a new character of a calling from 1 to 3.
function player.enterGame(calling)
    local login, creation = player.window("Login") .. "Frame/", player.window("CreateCharacter")
    player.waitForTitle()
    key("Return")
    player.press(login .. "Name")
    player.write("ann")
    tap(login .. "Secret")
    player.write("secret")
    tap(login .. "Enter")
    player.press(player.window("AnnouncementPanel") .. "text/close")
    player.press(player.window("Prepare") .. "Enter")
    player.press(creation .. "Callings/Calling" .. (calling or 1))
    player.press(creation .. "Bottom/Create")
    waitfor(function() return player.isShown("InGameUI") end, 15)
    wait(0.5)
end

return player
