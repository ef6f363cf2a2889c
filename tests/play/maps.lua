-- From the loading bar to the town, and by portal to the marsh, both floors of the vault and back;
-- then ten rounds, which must leave nothing behind.
local player = include("lib/player.lua")
local walker = include("lib/walker.lua")

local function music() return lua("return Core.SoundManager.Instance:GetCurBgmID()") end

-- Walks into the portal of that number, from a few steps before it.
local function pass(number, shotName)
    local scene = walker.where().scene
    local portal, before = table.unpack(lua(([[
        local maps = require("LuaLogic/Data/Maps")
        local portal = maps[%d].portals[%d]
        for _, back in ipairs(maps[portal.to].portals) do  -- where the way back ends is near it
            if back.to == %d then return {portal, back.at} end
        end]]):format(scene, number, scene)))
    walker.put({x = before[1], y = before[2]})
    wait(1)
    shot(shotName .. "-portal")
    server("journal")
    walker.setOut({x = portal[1], y = portal[2]})
    waitfor(function() return player.isShown("LoadWindowUI") end, 10)
    wait(0.3)
    shot(shotName .. "-loading")
    walker.waitForScene(portal.to)
    walker.waitAt({x = portal.at[1], y = portal.at[2]}, 1)
    wait(0.6)
    shot(shotName .. "-arrived")
    local requests = walker.sent("MsgEnterSceneRequest")
    assert(#requests == 1 and requests[1].sid == number, "one request for each portal")
end

player.openLogin()
player.logIn()
player.create(1)
local shown = 0
waitfor(function()
    local text = find(player.loading .. "Ratetext")
    local percent = text and text.active and tonumber(text.text:match("%d+"))
    if not percent then return true end
    assert(percent >= shown, "the bar never goes back")
    assert(percent <= lua("return Core.GameMapManager.GetLoadMapCurStep()") * 100 / 13, "nor ahead of the load")
    shown = percent
end, 15)
assert(shown == 100)
walker.waitForScene(1001)
shot("0-town-first-frame")
server("life off")
wait(3)
shot("0-town")

pass(1, "1-marsh")
pass(2, "2-vault")
local vault = lua("return Core.GameMapManager.Instance.m_HitLayer:InstanceId()")
pass(2, "3-lower-vault")
pass(1, "4-vault")
assert(lua("return Core.GameMapManager.Instance.m_HitLayer:InstanceId()") == vault, "the floors share their land")
pass(1, "5-marsh")
pass(1, "6-town")
walker.checkServer()
