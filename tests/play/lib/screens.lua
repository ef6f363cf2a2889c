-- Checks that what is shown fits every shape of screen: local fits = include("lib/screens.lua")
local screens = {{"1024x768"}, {"1600x720", notch = 0.05}, {"1680x720"}, {"1800x600"}, {"1280x720"}}

-- Returns the widgets that take touches or show text and reach beyond the screen, or below a notch that
-- takes `notch` of its width on the left. What a mask cuts off is meant to.
local outside = [[
    local root = Core.SceneObject.Find("UIRoot")
    local screen, outside = root:Get("RectTransform").size, {}
    local unit, middle = root.transform.localScale.y, root.transform.position
    local function look(transform, scale, path)
        local object = transform.gameObject
        if not object.activeInHierarchy or object.name == "titleRoot" then return end  -- name plates follow the world
        if transform.localScale.x == 0 then return end  -- a hidden window
        scale = scale * transform.localScale.y
        local rect, label = object:Get("RectTransform"), object:Get("Label")
        path = path .. "/" .. object.name
        local isChecked = object:Get("Button") or object:Get("InputField") or object:Get("Mask")
            or object:Get("Toggle") or object:Get("Slider")
            or label and label.text ~= "" or object.name == "Frame" or object.name == "Panel"
        if rect and isChecked and math.abs(rect.size.x - screen.x) > 1 then  -- a backdrop covers the notch too
            local at = transform.position
            for _, corner in ipairs(label and {0.25, 0.75} or {0, 1}) do  -- a label is larger than its text
                local x = (at.x - middle.x + (corner - rect.pivot.x) * rect.size.x * scale) / unit
                local y = (at.y - middle.y + (corner - rect.pivot.y) * rect.size.y * scale) / unit
                if x < (notch - 0.5) * screen.x - 1 or x > screen.x / 2 + 1 or math.abs(y) > screen.y / 2 + 1 then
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

-- With `isShot` it takes screenshots of the narrowest and the widest screen.
return function(name, isShot)
    for _, screen in ipairs(screens) do
        local size, notch = screen[1], screen.notch or 0
        device("cutout", ("0 %s 0 0"):format(notch))
        device("size", size)
        wait(0.1)
        if isShot and (size == "1024x768" or size == "1800x600") then shot(name .. "-" .. size) end
        local cut = lua("local notch = " .. notch .. outside)
        assert(cut == "", ("%s at %s: %s"):format(name, size, cut))
    end
end
