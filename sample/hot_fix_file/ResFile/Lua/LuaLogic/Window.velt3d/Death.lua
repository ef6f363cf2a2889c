-- The death window. The client opens it when the server says so, and closes it at the revival.
local places = {Safety = 0, Here = 1}
local knowsWarnings = 121  -- the number of a character's setting

-- Who falls to a boss for the first time reads what red ground means.
local function advice()
    local hero = Core.GhostMgr.Instance.Player
    local killer = hero and Core.GhostMgr.Instance:GetGhost(hero.LastAttackMe)
    local store, isBoss = Core.SystemSetting, killer and killer.GhostType == Core.GhostType.GHOST_TYPE_MG
    if not isBoss or store.GetInt(knowsWarnings, true) == 1 then return 96411 end
    store.SetInt(knowsWarnings, 1, true)
    return 96414
end

function OnShow()
    Core.UIMgr.Instance:ClearStackUI()  -- what was opened since he fell does not come back
    frame.transform:FindChild("Text").gameObject:Get("Label").text = LanguageMnager.Get(advice())
    PopUp(frame)
    UiLoadCompelte()
end

-- MsgReviveEntityRequest
function OnClick(button)
    Hear("click")
    SendMessage(Core.Msg.MC_Scene, 80, "uint16", Core.GhostMgr.PlayerEid, "int16", places[button])
end
