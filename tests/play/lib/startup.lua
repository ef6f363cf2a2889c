-- The windows of the start-up, and the versions that tests/support/installation.py makes.
local player = include("lib/player.lua")
local startup = {
    panel = "UIRoot/StartupProgressPanel(Clone)/",
    box = "UIRoot/StartupMsgBox(Clone)/box/",
    connecting = "UIRoot/ConnectAMS(Clone)/",
}

-- The text of a label without its markup, or nil.
function startup.text(path)
    local found = find(path)
    return found and found.text and (found.text:gsub("<.->", ""))
end

-- Waits for the title, and makes sure that all of the game is of this data version.
function startup.reach(version, seconds)
    waitfor(player.seen(player.window("LoginInterim") .. "News"), seconds or 20)
    local a, b = lua("return require('Test/A')"), lua("return require('Test/B')")
    assert(a == version and b == version, ("versions %s and %s run, not %d"):format(a, b, version))
end

return startup
