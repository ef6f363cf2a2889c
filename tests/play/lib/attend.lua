-- One look at the screen, and the tap that it asks for: local attend = include("lib/attend.lua")
-- Called again and again, it leads from any window of the start, the login or a lost connection into the
-- game. Returns true once the hero lives there. The account's first character is created.
local player, startup = include("lib/player.lua"), include("lib/startup.lua")

local death = player.window("DeadPopPanel", "PopWindowUI") .. "Panel/"

return function(account, revive)
    -- Another name is fine, but a yes in the game might leave it.
    local isNaming = find(player.creation .. "Bottom")
    if not isNaming and player.seen(player.question .. "Ok")() then
        key("Escape")
        return false
    end
    for _, button in ipairs {
        startup.connecting .. "msgBox/btnOK", startup.box .. "btnOK", startup.panel .. "RepairClient/Message/btnOK",
        player.lost .. "Ok", player.question .. "Ok", death .. (revive or "Here"), player.news .. "text/close",
        player.prepare .. "Enter", player.characters .. "Enter", player.creation .. "Bottom/Create",
    } do
        if player.seen(button)() then
            wait(player.openingSeconds)
            if player.seen(button)() then tap(button) end
            return false
        end
    end
    if player.seen(player.title .. "News")() then key("Return") end
    if player.seen(player.login .. "Frame/Enter")() then pcall(player.logIn, account) end
    return find(player.hud .. "Switches") and player.isInGame() and
        lua("local hero = Core.GhostMgr.Instance.Player return hero and not hero:isDie()")
end
