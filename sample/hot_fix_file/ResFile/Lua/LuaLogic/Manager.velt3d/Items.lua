-- The player's bags, and the cells that show what is in them.
local items = require("LuaLogic/Data/Items")

local size = 40
local bag = {}  -- by the id that the server gave to each thing: {item, count, bag}

ItemMediator = {bag = bag}

local function used()
    local count = 0
    for _ in pairs(bag) do count = count + 1 end
    return count
end

function ItemMediator.GetBagTypeByIid(id) return bag[id] and bag[id].bag or 0 end
function ItemMediator.CheckPlayerBagIsFull() return used() >= size end
function ItemMediator.CheckBagCanAddItem(count) return used() + count <= size end

function ItemMediator.GetItemCountBySidAndType(item, kind)
    local count = 0
    for _, thing in pairs(bag) do
        if thing.item == item and thing.bag == kind then count = count + thing.count end
    end
    return count
end

-- Whatever is known is worth picking up.
function ItemMediator.CheckItemFetchSetting(item) return items[item] ~= nil end

-- The server puts on what is better, as soon as it hears of it.
function ItemMediator.AutoEatEquip() end

ItemPrefab = {}

-- Shows an item in a cell with the children "Icon" and "Quality".
function ItemPrefab.Config(cell, id, color, icon)
    local item = items[tonumber(id)]
    local picture = cell:FindChild("Icon")
    if picture then
        picture.gameObject:Get("Image").sprite = item and item.icon or icon
        picture.gameObject:SetActive(item ~= nil or icon ~= "")
    end
end

function ItemPrefab.AddClickAction(cell, action, arguments)
    cell:Get("Button").onClick = function() action(arguments) end
end

-- Grids are made of copies of their first cell.
ItemGridManager = {}
local shown

function ItemGridManager.ShowGrid(root, isNew)
    if isNew or not shown or shown.root ~= root then shown = {root = root, ids = {}} end
    return shown
end
function ItemGridManager.GetGridInfo(root) return shown and shown.root == root and shown or nil end
function ItemGridManager.Init(ids, empty, all)
    if not shown then return end
    shown.ids, shown.empty, shown.all = ids, empty, all
end

ItemTipManager = {}
function ItemTipManager.Show(id, options)
    OpenWindow("TipsPopPanel", id, options)
end
