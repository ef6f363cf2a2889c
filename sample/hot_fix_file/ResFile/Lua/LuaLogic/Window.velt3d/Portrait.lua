-- Who the character is; every tab of the character window shows it.
local function show()
    local me = PlayerMediator.state
    playerName:Get("Label").text = Core.Markup.Escape(me.name)
    calling:Get("Label").text = LanguageMnager.Get(80020 + me.calling)
    level:Get("Label").text = LanguageMnager.Format(81138, me.level)
end

function OnShow()
    PlayerMediator.listeners.Portrait = show
    show()
    -- The stage lies far below the screen; a drag over its image turns the figure.
    stage:SetActive(true)
    stage.transform:Ex_ShowRoleModel(figure:Get("RawImage"), nil, Core.Vector3(0, 50, -960), true, nil, nil,
        function(display) display:Get("CharacterExhibition"):Appear() end)
    UiLoadCompelte()
end

function OnHide()
    PlayerMediator.listeners.Portrait = nil
    stage:SetActive(false)  -- a hidden window stays active, and its camera would go on drawing
end
