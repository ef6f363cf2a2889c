-- Long lists as a player meets them: the ranking of 500 rows from the server, the bag, and both on
-- screens of every shape.
local ranks = "UIRoot/SecondUI/RankListWindowUI(Clone)/Frame/"
local bag = "UIRoot/SecondUI/BagSysWindowUI(Clone)/Frame/"
local hud = "UIRoot/FirstUI/InGameUI(Clone)/"
local rows, cells = ranks .. "List/View/Content", bag .. "Cells/View/Content"

local player = include("lib/player.lua")
player.enterGame(1)

-- Returns the active items of a list by their index: whether each is chosen, and a child's text.
local function items(list, label)
    return lua(([[
        local content, shown = Core.SceneObject.Find("%s").transform, {}
        for i = 0, content.childCount - 1 do
            local item = content:Child(i)
            if item.gameObject.activeSelf then
                shown[tonumber(item.gameObject.name)] = {
                    text = item:FindChild("%s").gameObject:Get("Label").text,
                    isChosen = item:FindChild("Chosen").gameObject.activeSelf,
                }
            end
        end
        return shown]]):format(list, label))
end
local function ask(path, expression)
    return lua(("local it = Core.SceneObject.Find('%s') return %s"):format(path, expression))
end
local function scrolled(list) return ask(list, "it:Get('RectTransform').anchoredPosition.y") end
local function chosenRow()
    for index, row in pairs(items(rows, "Place")) do
        if row.isChosen then return index end
    end
end

-- Every row in view is there, and shows its own rank.
local rowHeight, viewHeight = 72, 400
local function checkRows()
    local shown, top = items(rows, "Place"), scrolled(rows)
    for index, row in pairs(shown) do
        assert(row.text == tostring(index + 1), ("row %d shows %s"):format(index, row.text))
    end
    for index = math.max(top // rowHeight, 0), math.min((top + viewHeight - 3) // rowHeight, 499) do
        assert(shown[index], ("row %d is missing at %d"):format(index, top // 1))
    end
end
local function flick(way, seconds)
    local middle = find(ranks .. "List")
    drag(middle.x, middle.y - way / 2, middle.x, middle.y + way / 2, seconds)
    for _ = 1, 40 do
        wait()
        checkRows()
    end
end

-- ---- the ranking ----
server("delay 1")
tap(hud .. "Menu/Ranks")
wait(0.6)
assert(find(ranks .. "List/Waiting").active, "the player sees that the ranking is on its way")
shot("ranking-waiting")
server("delay 0")
waitfor(function() return find(rows .. "/0") end, 3)
wait(0.2)
assert(find(rows .. "/0/Name").text == "Maren Reedwalker")
local pool = ask(rows, "it.transform.childCount")
assert(pool <= 10, "about ten objects")

tap(rows .. "/2")
assert(chosenRow() == 2, "a tap selects")
wait(0.2)
shot("ranking-top")
local row = find(rows .. "/4")
drag(row.x, row.y, row.x, row.y + 60, 1)
wait(1)
assert(scrolled(rows) >= 50, "a drag on a row scrolls")
assert(chosenRow() == 2, "and selects nothing")

flick(300, 0.1)
wait(2)
assert(chosenRow() == nil, "a recycled row does not take the selection along")
shot("ranking-middle")
for _ = 1, 40 do flick(380, 0.04) end
wait(3)
checkRows()
assert(find(rows .. "/499").x, "the last row is in view")
assert(not find(ranks .. "List/More").active, "nothing is below")
shot("ranking-end")
for _ = 1, 42 do flick(-380, 0.04) end
wait(3)
checkRows()
assert(math.abs(scrolled(rows)) < 1 and chosenRow() == 2, "the top is as it was")
assert(ask(rows, "it.transform.childCount") == pool)
flick(300, 0.1)
tap(ranks .. "Close")
wait(0.6)

-- The answer to the next opening comes while the player scrolls through the last one.
server("delay 1")
tap(hud .. "Menu/Ranks")
wait(0.6)
local middle = find(ranks .. "List")
drag(middle.x, middle.y, middle.x, middle.y + 150, 1)
wait(1)
assert(scrolled(rows) > 100, "the list jumps to its top")
server("delay 0")
tap(ranks .. "Close")
wait(0.6)

-- ---- the bag ----
key("3")  -- costs spirit, or he needs no tea
wait(2)
server("life off")
tap(hud .. "Menu/Bag")
wait(0.6)

-- While the player looks, the stack before the chosen one goes, and more comes to that one.
server("item 501 2")
server("item 502 2")
wait(0.2)
tap(cells .. "/3")
lua("ItemMediator.Sell(ItemMediator.List()[3])")
wait(0.2)
assert(items(cells, "Count")[2].isChosen, "the choice has jumped to another stack")
tap(bag .. "Details/Use")
server("item 502 3")
player.press(player.question .. "Ok")
wait(0.6)
assert(items(cells, "Count")[2].text == "3", "more was sold than the question has said")

tap(cells .. "/1")
assert(items(cells, "Count")[1].isChosen and items(cells, "Count")[1].text == "5")
local name = find(bag .. "Details/Name").text
shot("bag")
tap(bag .. "Details/Use")
player.press("UIRoot/PopWindowUI/NorPopPanel(Clone)/Panel/Ok")
wait(0.6)
assert(items(cells, "Count")[1].text == "4", "the cell shows that one was used")
for _ = 1, 3 do
    local middle = find(bag .. "Cells")
    drag(middle.x, middle.y - 150, middle.x, middle.y + 150, 0.1)
end
wait(3)
assert(find(cells .. "/119").x, "the last place is in view")
for _, cell in pairs(items(cells, "Count")) do assert(cell.text == "" and not cell.isChosen) end
assert(find(bag .. "Details/Name").text == name)
tap(bag .. "Close")
wait(0.6)

-- ---- every shape of screen ----
for _, screen in ipairs {{1024, 768}, {1680, 720}, {1600, 720, notch = 0.05}} do
    local width, height = table.unpack(screen)
    local size = width .. "x" .. height
    local before = find(hud .. "Quest").x
    if screen.notch then device("cutout", "0 " .. screen.notch .. " 0 0") end
    device("size", size)
    wait(0.3)
    if screen.notch then
        local moved = find(hud .. "Quest").x - before
        assert(math.abs(moved - screen.notch * width) < 1, "the HUD keeps clear of the notch")
        shot("hud-notch")
    end
    for window, frame in pairs {Ranks = ranks, Bag = bag} do
        tap(hud .. "Menu/" .. window)
        wait(0.6)
        local close = find(frame .. "Close")
        assert(close.x < width - 30 and close.y < height - 30, "the close button is on the screen")
        shot(window:lower() .. "-" .. size)
        tap(frame .. "Close")
        wait(0.6)
    end
end

local status = server("status")
assert(status:find("faults=0", 1, true), status)
log("the lists scroll")
