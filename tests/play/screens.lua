-- Every window fits every shape of screen.
local player = include("lib/player.lua")
local sizes = {"1024x768", "1280x720", "1600x720", "1680x720", "1800x600"}

-- Returns the widgets that take touches or show text and reach beyond the screen. What a mask cuts off
-- is meant to.
local outside = [[
    local root = Core.SceneObject.Find("UIRoot")
    local screen, outside = root:Get("RectTransform").size, {}
    local unit, middle = root.transform.localScale.y, root.transform.position
    local function look(transform, scale, path)
        local object = transform.gameObject
        if not object.activeInHierarchy then return end
        scale = scale * transform.localScale.y
        local rect, label = object:Get("RectTransform"), object:Get("Label")
        path = path .. "/" .. object.name
        local isChecked = object:Get("Button") or object:Get("InputField") or object:Get("Mask")
            or object:Get("Toggle") or object:Get("Slider")
            or label and label.text ~= "" or object.name == "Frame" or object.name == "Panel"
        if rect and isChecked then
            local at = transform.position
            for _, corner in ipairs(label and {0.25, 0.75} or {0, 1}) do  -- a label is larger than its text
                local x = (at.x - middle.x + (corner - rect.pivot.x) * rect.size.x * scale) / unit
                local y = (at.y - middle.y + (corner - rect.pivot.y) * rect.size.y * scale) / unit
                if math.abs(x) > screen.x / 2 + 1 or math.abs(y) > screen.y / 2 + 1 then
                    outside[#outside + 1] = path
                end
            end
        end
        if object:Get("Mask") then return end
        for i = 0, transform.childCount - 1 do look(transform:Child(i), scale, path) end
    end
    look(root.transform, 1, "")
    return table.concat(outside, ", ")
]]

local function fits(name, path)
    waitfor(player.seen(path), 30)
    wait(0.6)
    for _, size in ipairs(sizes) do
        device("size", size)
        wait(0.04)
        if size == sizes[1] or size == sizes[#sizes] then shot(name .. "-" .. size) end
        local cut = lua(outside)
        assert(cut == "", ("%s at %s: %s"):format(name, size, cut))
    end
end

fits("title", player.title .. "News")
player.press(player.title .. "News")
fits("news", player.news .. "text/close")
tap(player.news .. "text/close")
player.press(player.title .. "Terms")
fits("terms", player.terms .. "staticImg/sureBtn")
tap(player.terms .. "staticImg/sureBtn")
player.openLogin()
fits("login", player.login .. "Frame/Enter")
player.logIn()
fits("prepare", player.prepare .. "Enter")
player.press(player.prepare .. "Realm")
fits("realms", player.realms .. "Frame/List/Room/Realm1")
tap(player.realms .. "Frame/List/Room/Realm1")
player.press(player.prepare .. "Enter")
fits("creation", player.creation .. "Bottom/Create")
tap(player.creation .. "Bottom/Create")
fits("loading", player.loading .. "Ratetext")
waitfor(player.isInGame, 15)
fits("hud", "Menu/Bag")
tap("Menu/Bag")
fits("bag", "Details/Use")
tap("Details/Use")
fits("question", player.question .. "Ok")
tap(player.question .. "Cancel")
player.press("BagSysWindowUI(Clone)/Frame/Close")
player.press(player.hud .. "Chat")
fits("chat", "ChatWindowUI(Clone)/Frame/Close")
tap("ChatWindowUI(Clone)/Frame/Close")
for _, frame in ipairs {{"Hero", player.hero, {1, 3}}, {"Settings", player.settings, {1, 2, 3, 4}}} do
    local name, window, tabs = table.unpack(frame)
    player.press("Menu/" .. name)
    for _, tab in ipairs(tabs) do
        player.press(window .. "Frame/Tabs/Button" .. tab)
        fits(name:lower() .. tab, window .. "Btn_Close/Image")
        player.checkSizes(name .. tab)
    end
    tap(window .. "Btn_Close/Image")
end
player.press("Menu/Ranks")
fits("ranks", "RankListWindowUI(Clone)/Frame/Close")
server("send MsgBeKicked")
player.press(player.question .. "Ok")
player.logIn()
player.press(player.prepare .. "Enter")
fits("characters", player.characters .. "Enter")
