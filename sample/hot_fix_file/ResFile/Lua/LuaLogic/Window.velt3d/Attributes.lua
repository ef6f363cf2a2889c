-- How the character is doing.
local function show()
    local me = PlayerMediator.state
    FillBar(health, table.unpack(me.health))
    FillBar(spirit, table.unpack(me.spirit))
    FillBar(experience, table.unpack(me.experience))
    place:Get("Label").text = Core.DataFacade.GetMapName(me.scene)
end

function OnShow()
    PlayerMediator.listeners.Attributes = show
    show()
    UiLoadCompelte()
end

function OnHide() PlayerMediator.listeners.Attributes = nil end
