-- The end of a reconnect. The session (GameMain) connects again and asks for the character; the server's
-- enter message then loads the scene as always.
local RECONNECT = 1

Reconnect = {attempts = Core.GameMain.kAttempts}
local isBack = false

function Reconnect.IsRunning() return Core.GameStateMgr.getStateInt() == RECONNECT end

-- The character is in the world again, at home or on the cross server.
function Reconnect.OnArrival() isBack = Reconnect.IsRunning() end

local EVENT_LOGOUT_GAME = 3
Core.EventConnLua.Instance:RegistEvent(EVENT_LOGOUT_GAME, "Reconnect", function() isBack = false end)

-- The loading window would hide the notice.
ListenTo("onGameMapLoadComp", function()
    if not isBack then return end
    isBack = false
    TellPlayer(94076)
    SwitchedOn.GoOn()
end)
