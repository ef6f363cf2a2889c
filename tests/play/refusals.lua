-- Whatever the account service or the game server refuses or garbles, the player is told. Names are shown
-- as they were typed.
local player = include("lib/player.lua")

local function shows(path, text)
    local label = waitfor(function() return find(path) end)
    -- Without a zero-width character behind it, "<" would begin a tag.
    assert(label.text:find((text:gsub("<", "<\u{2060}")), 1, true), label.text)
end

expecterror("bad reply of the account service")
player.openLogin()
player.fill(player.login .. "Frame/Name", "ann")
player.fill(player.login .. "Frame/Secret", "secret")
for _, case in ipairs {
    {'body {"errcode": 999}', "does not work right now"},  -- it has no text of its own
    {'body {"errcode": 8}', "account is locked"},
    {'body {"errcode": "none"}', "does not work right now"},
    {"body <html>Sign in to this network</html>", "does not answer"},
} do
    server("web login/local " .. case[1])
    player.press(player.login .. "Frame/Enter")
    waitfor(function() return find(player.login .. "Frame/Trouble").text:find(case[2]) end)
    assert(not player.isShown("WaitPopPanel"))
    wait(4)
end

-- The answer comes after the player was told that there is none.
server("web login/local normal")
server("web login/local hold")
player.press(player.login .. "Frame/Enter")
waitfor(player.seen(player.lost .. "Ok"), 20)
server("web login/local normal")
waitfor(player.seen(player.news .. "text/close"))
wait(0.5)
shot("late-answer")
assert(not player.isShown("DisconnectedNetworkPopPanel"), "the box would throw him out again")
tap(player.news .. "text/close")
player.press(player.prepare .. "Switch")

-- It comes after the player has given up.
server("web login/local hold")
player.fill(player.login .. "Frame/Secret", "secret")
player.press(player.login .. "Frame/Enter")
player.press(player.lost .. "Ok", 20)
wait(2)
server("web login/local normal")
wait(1)
assert(player.seen(player.login .. "Frame/Enter")(), "an account that he has given up opens")

player.logIn("<i>ann</i>")
shows(player.prepare .. "Account/Name", "<i>ann</i>")

-- One bad realm does not take the others with it.
local address, port = server("game"):match("(.*):(%d+)")
server(([[web /svrlist answer {"servers": [{"serverId": "x"}, 7, {"serverId": 1, "serverName": "Reedwater",
    "status": 1, "serverIp": "%s", "serverPort": %s, "region": 1, "playerCount": 0,
    "startdate": "2024-01-01 00:00:00"}]}]]):gsub("\n", ""):format(address, port))
player.press(player.prepare .. "Realm")
player.told("does not work right now")
wait(0.5)
shot("bad-realm")
player.press(player.realms .. "Frame/List/Room/Realm1")

-- An entry that is refused while the loading window is up.
player.create(1, "<b></b>")
server('send MsgEnterGameResponse {"errcode": 8}')
waitfor(player.seen(player.lost .. "Ok"), 1)
wait(6)
shot("refused")
shows(player.lost .. "Text", "This account is locked.")
assert(not player.isShown("InGameUI") and not player.isShown("LoadWindowUI"))
player.press(player.lost .. "Ok")

player.logIn("<i>ann</i>")
player.press(player.prepare .. "Enter")
waitfor(player.seen(player.characters .. "Enter"))
wait(1)
shot("names")
player.press(player.characters .. "Enter")
waitfor(player.isInGame, 15)
wait(1)
shot("hud")

-- The same in a later session: the HUD of the one before does not come back.
player.beKicked()
player.logIn("<i>ann</i>")
player.press(player.prepare .. "Enter")
waitfor(player.seen(player.characters .. "Enter"))
server("send MsgPlayerEnterGameNotify")
waitfor(function() return player.isShown("LoadWindowUI") end)
server('send MsgEnterGameResponse {"errcode": 8}')
waitfor(player.seen(player.lost .. "Ok"), 1)
wait(0.5)
shot("refused-later")
assert(not player.isShown("InGameUI"))
player.press(player.lost .. "Ok")
waitfor(player.seen(player.login .. "Frame/Enter"))
wait(0.5)
shot("login-later")
assert(not lua("return Core.Global.Instance.Camera_Game.activeSelf"), "the world covers the login")
