-- What an item is. It is shown with the item's id.
local items = require("LuaLogic/Data/Items")

function OnShow(parameters)
    local item = items[parameters[1]]
    title:Get("Label").text = item.name
    about:Get("Label").text = ItemMediator.Describe(item)
    ItemPrefab.Config(slot.transform, parameters[1])
    PopUp(frame)
    UiLoadCompelte()
end

function OnClick() CloseWindow(uiNameIdx) end
