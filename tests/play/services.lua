-- The native services of a phone, through the stand-in. services.py reads what they leave behind.
local player = include("lib/player.lua")
local sdk = "Core.SdkManager.Instance:"
local stages = {}

-- With a new account: the server outlives the client.
local function enterGame(name)
    if (platform or 0) == 0 then
        player.openLogin()
        player.logIn(name)
    else
        player.waitForTitle()
        if platform == 5 or platform == 6 then tap(player.title .. "Service") end
        key("Return")  -- the edition's account service answers instead of the player
        player.press(player.news .. "text/close")
    end
    player.create(1, name)
    waitfor(function() return player.isShown("InGameUI") end, 15)
    wait(0.5)
end

function stages.edition()
    enterGame(name)
    server("give diamonds 35")
    wait(0.2)
    lua([[Core.EventConnLua.Instance:RegistEvent(51349, "play", function(packet) paid = packet:GetInt(0) end)]])
    lua(sdk .. payment)
    if platform ~= 0 then assert(waitfor(function() return lua("return paid") end) == 0) end
    log(lua("local game = Core.GameMain.Instance return game.mLoginCharInfo.pid .. '|' .. game.mLoginSvrInfo.serverId"
        .. " .. '|' .. game.mLoginSvrInfo.serverName"))
    wait(1)
    if platform == 0 then return end
    lua("Core.GameMain.Instance:BackToLogin()")
    waitfor(player.seen(player.title .. "News"))  -- where the edition can be asked again
end

-- The platform takes its time for a login, and fails at a logout or answers it too late.
function stages.account()
    local function atTitle() return player.isShown("LoginInterim") end
    local function logIn()
        key("Return")
        wait(0.3)
        key("Return")  -- is impatient
        player.press(player.news .. "text/close")
        waitfor(player.seen(player.prepare .. "Enter"))
        wait(4)
        assert(player.isShown("Prepare"), "a late answer has led back")
    end
    player.waitForTitle()
    logIn()
    assert(find(player.prepare .. "Account/Name").text == "Welcome")
    player.press(player.prepare .. "Switch")
    waitfor(atTitle, 8)
    logIn()
    player.create(1, name)
    waitfor(function() return player.isShown("InGameUI") end, 15)
    player.beKicked()
    waitfor(atTitle, 8)
    shot("account")
    assert(not player.isShown("WaitPopPanel"))
end

local button = player.hud .. "Voice/Button"
local function hold(seconds)
    local at = waitfor(player.seen(button)) and find(button)
    drag(at.x, at.y, at.x, at.y, seconds)
end
local function newestLine() return find(player.hud .. "Chat/Room/Line").text end
local function hasSound() return lua("return Core.SoundManager.Instance.CanPlayScene") end

function stages.voice()
    enterGame("Vera")
    tap(button)
    player.told("Hold the button")
    hold(2)
    waitfor(function() return newestLine():find("Meet me at the gate.", 1, true) end)
    assert(hasSound())
    wait(2)
    shot("01-sent")

    player.press(player.hud .. "Chat")
    local line = player.window("ChatWindowUI", "SecondUI") .. "Frame/List/View/Content/Line2"
    wait(1)
    player.tapLink(line, "LinkImageText", 1, 1)
    waitfor(function() return not hasSound() end, 1)
    shot("02-listening")
    wait(1.5)
    assert(not hasSound(), "the clip is two seconds long")
    waitfor(hasSound, 1)
end

-- The connection is lost while somebody speaks.
function stages.interrupted()
    enterGame("Ivy")
    hold(2)
    waitfor(function() return newestLine():find("Meet me at the gate.", 1, true) end)
    local function messages()
        return lua([[local n = 0 for _, line in ipairs(Chat.lines) do n = n + (line:find("hrefP=voice") and 1 or 0) end return n]])
    end
    assert(messages() == 1)
    local at = find(button)
    finger(0, "began", at.x, at.y)
    wait(1)
    assert(find(button .. "/Hint").active and not hasSound())
    shot("03-speaking")
    server("cut")
    waitfor(function() return not lua("return Voice.isRecording") end, 2)
    assert(not find(button .. "/Hint").active and hasSound())
    wait(0.5)
    shot("04-interrupted")
    finger(0, "ended", at.x, at.y)
    player.told("was not sent", 30)
    shot("05-back")
    assert(messages() == 1)

    player.press(player.hud .. "Chat")
    wait(1)
    player.tapLink(player.window("ChatWindowUI", "SecondUI") .. "Frame/List/View/Content/Line2", "LinkImageText", 1, 1)
    waitfor(function() return not hasSound() end, 1)
    waitfor(hasSound, 4)
    key("Escape")
    waitfor(player.seen(button))
    wait(player.openingSeconds)
    hold(2)
    waitfor(function() return messages() == 2 end)

    finger(0, "began", at.x, at.y)
    wait(1)
    assert(lua("return Voice.isRecording"))
    server("send MsgBeKicked")
    waitfor(function() return not lua("return Voice.isRecording") end, 0.5)
end

-- A call comes while somebody speaks: what the others would hear was not meant for them.
function stages.call()
    enterGame("Cara")
    local at = waitfor(player.seen(button)) and find(button)
    local line = newestLine()
    for _, comes in ipairs {
        function() finger(1, "canceled", at.x, at.y) end,
        function() device("focus", "") end,
        function() player.press(player.hud .. "Chat") end,
        function()
            server("goto 1002")
            waitfor(function() return player.isShown("LoadWindowUI") end)
            waitfor(function() return not player.isShown("LoadWindowUI") end)
        end,
    } do
        finger(1, "began", at.x, at.y)
        wait(1)
        assert(lua("return Voice.isRecording"))
        comes()
        player.told("was not sent")
        assert(hasSound())
        finger(1, "ended", at.x, at.y)
        wait(3)
        if player.isShown("ChatWindowUI") then key("Escape") end
        wait(0.5)
        assert(newestLine() == line)
    end
end

function stages.forbidden()
    enterGame("Fay")
    tap(button)
    player.told("The microphone is forbidden.")
    assert(not lua("return Voice.isRecording"))
end

function stages.noVoice()
    enterGame("Nora")
    hold(1)
    player.told("was not sent")
    assert(hasSound() and not newestLine():find("Listen"))
end

function stages.feedback()
    player.waitForTitle()
    lua(("Core.HttpMsgUtils.SugestBackMsgSdk(%q, 1, 1, '1', '1', 'Rain', 'It rains', '', 1, 'Ann', '', '', '', '', '', '', '')")
        :format(picture))
    expecterror("a broken lantern")
    lua("Core.Debuger.LogError('a broken lantern')")
    wait(2)
end

function stages.crash()
    player.waitForTitle()
    log("ready")
    wait(math.huge)
end

stages[stage]()
