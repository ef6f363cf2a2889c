-- The end of a reconnect. The session (GameMain) connects again and asks for the character; closing the
-- wait window and going back to play is left to the scripts.
local states = Core.GameStateMgr
local RECONNECT, IN_GAME = 1, 4

Reconnect = {attempts = 5}
local isBack = false

function Reconnect.IsRunning() return states.getStateInt() == RECONNECT end

-- MsgPlayerEnterGameNotify: the character is in the world again.
ReadMessage(Core.Msg.MC_Login, 118, function()
    if not Reconnect.IsRunning() then return end
    states.SetStateInt(IN_GAME)
    CloseWindow(50)
    isBack = true
end)

-- The map is loaded anew after that, and the loading window would hide the notice.
ListenTo("onGameMapLoadComp", function()
    if isBack then TellPlayer(94076) end
    isBack = false
end)
