-- The death window. The client opens it when the server says so, and closes it at the revival.
local places = {Safety = 0, Here = 1}

function OnShow()
    PopUp(frame)
    UiLoadCompelte()
end

-- MsgReviveEntityRequest
function OnClick(button)
    Hear("click")
    SendMessage(Core.Msg.MC_Scene, 80, "uint16", Core.GhostMgr.PlayerEid, "int16", places[button])
end
