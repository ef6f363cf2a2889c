-- The player's bags, and the cells that show what is in them.
local items = require("LuaLogic/Data/Items")

local size = 120
local bag = {}  -- by the id that the server gave to each thing: {item, count, bag}

-- What everybody sets out with.
bag[1] = {item = 40057, count = 12, bag = 0}
bag[2] = {item = 40060, count = 5, bag = 0}
for i, weapon in ipairs {201, 202, 203} do bag[2 + i] = {item = weapon, count = 1, bag = 0} end

ItemMediator = {bag = bag, size = size}

-- What is in the bag, in the order of the places.
function ItemMediator.List()
    local ids, list = {}, {}
    for id in pairs(bag) do ids[#ids + 1] = id end
    table.sort(ids)
    for i, id in ipairs(ids) do list[i] = bag[id] end
    return list
end

function ItemMediator.Use(thing)
    thing.count = thing.count - 1
    for id, each in pairs(bag) do
        if each == thing and thing.count < 1 then bag[id] = nil end
    end
end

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

-- Shows an item in a cell, which is like the part "Slot" of windows.
function ItemPrefab.Config(cell, id, color, icon)
    local item = items[tonumber(id)]
    local name = item and item.icon or icon or ""
    local picture, quality = cell:FindChild("Icon"), cell:FindChild("Quality")
    picture.gameObject:SetActive(name ~= "")
    if name ~= "" then
        picture.gameObject:Get("Image").sprite = Core.SpriteManager.Instance:GetSprite(name)
    end
    local isRare = item ~= nil and (item.quality or 0) > 0
    quality.gameObject:SetActive(isRare)
    if isRare then quality.gameObject:Get("Image").color = ColorManager.GetQualityColor(item.quality) end
end

-- The same for a thing out of the bag, or nothing.
function ItemPrefab.Show(cell, thing)
    ItemPrefab.Config(cell.transform, thing and thing.item or 0, nil, "")
    local count = cell.transform:FindChild("Count").gameObject:Get("Label")
    count.text = thing and thing.count > 1 and tostring(thing.count) or ""
end

function ItemPrefab.AddClickAction(cell, action, arguments)
    cell:Get("Button"):AddListener(function() action(arguments) end)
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
