-- Who the character is; every tab of the character window shows it.
local function show()
    local me = PlayerMediator.state
    face:Get("Image").sprite = Core.SpriteManager.Instance:GetSprite("face_" .. me.calling)
    playerName:Get("Label").text = Core.Markup.Escape(me.name)
    calling:Get("Label").text = LanguageMnager.Get(80020 + me.calling)
    level:Get("Label").text = LanguageMnager.Format(81138, me.level)
end

function OnShow()
    PlayerMediator.listeners.Portrait = show
    show()
    UiLoadCompelte()
end

function OnHide() PlayerMediator.listeners.Portrait = nil end
