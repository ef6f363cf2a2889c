-- What an item is. It is shown with the item's id.
local items = require("LuaLogic/Data/Items")

function OnShow(parameters)
    local item = items[parameters[1]]
    title:Get("Label").text = item.name
    about:Get("Label").text = ItemMediator.Describe(item)
    frame:Get("RectTransform").sizeDelta = Core.Vector2(500, 200 + GrowWithText(about, 80))
    ItemPrefab.Config(slot.transform, parameters[1])
    PopUp(frame)
    UiLoadCompelte()
end

function OnClick() CloseWindow(uiNameIdx) end
