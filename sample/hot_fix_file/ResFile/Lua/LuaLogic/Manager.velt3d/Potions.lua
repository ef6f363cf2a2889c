-- The two potions: how many the player has, why he cannot drink now, and the drinking.
local items = require("LuaLogic/Data/Items")
local Vitals, checker = Core.BasicInfoFacade, Core.AutoCheckerFacade

-- `effect` is the item's column. By `type`, its RecoveryType, the client counts the cool-down, which takes
-- `coolDown` seconds.
Potions = {
    oil = {effect = "heals", type = 1, Now = Vitals.GetRealHp, Most = Vitals.GetMaxHp, full = 95020, none = 95021},
    tea = {effect = "calms", type = 2, Now = Vitals.GetRealMp, Most = Vitals.GetMaxMp, full = 95022, none = 95023},
}

for _, item in pairs(items) do
    for _, potion in pairs(Potions) do
        if item[potion.effect] then potion.coolDown = item.cooldownSeconds end
    end
end

-- Returns the potion that the item is, or nil.
function Potions.Of(item) return item.heals and Potions.oil or item.calms and Potions.tea or nil end

-- Returns the first stack, and the number of all.
function Potions.Find(potion)
    local first, count = nil, 0
    for _, thing in ipairs(ItemMediator.List()) do
        if items[thing.item][potion.effect] then first, count = first or thing, count + thing.count end
    end
    return first, count
end

-- Returns the id of the text that says why none can be drunk now, or nil.
function Potions.WhyNot(potion)
    local hero = Core.GhostMgr.Instance.Player
    if not Potions.Find(potion) then return potion.none end
    if hero and potion.Now(hero) >= potion.Most(hero) then return potion.full end
    if checker.GetItemCDTimeByType(potion.type) > 0 then return 96400 end
end

-- The same, and drinks one when there is no reason.
function Potions.Drink(potion)
    local reason = Potions.WhyNot(potion)
    if not reason then ItemMediator.Use((Potions.Find(potion))) end
    return reason
end
