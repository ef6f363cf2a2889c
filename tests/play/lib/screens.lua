-- Checks that what is shown fits every shape of screen: local fits = include("lib/screens.lua")
local screens = {{"1024x768"}, {"1600x720", notch = 0.05}, {"1680x720"}, {"1800x600"}, {"1280x720"}}

-- Returns what takes touches or shows text and reaches beyond the screen, or below a notch that takes `notch`
-- of its width on the left; and what covers something else of its window, or of the HUD's small windows,
-- but for siblings. What a mask cuts off is meant to.
local faults = [[
    local root = Core.SceneObject.Find("UIRoot")
    local screen, faults, boxes = root:Get("RectTransform").size, {}, {}
    local unit, middle = root.transform.localScale.y, root.transform.position

    -- From the middle of the screen. A label is larger than its text.
    local function boxOf(rect, label, position, scale)
        local size, left, low = rect.size, -rect.pivot.x * rect.size.x, -rect.pivot.y * rect.size.y
        local width, height = size.x, size.y
        if label then
            width, height = math.min(label.preferredWidth, width), math.min(label.preferredHeight, height)
            left = left + (size.x - width) * (label.alignment % 3) / 2
            low = low + (size.y - height) * (2 - label.alignment // 3) / 2
        end
        left, low = (position.x - middle.x) / unit + left * scale, (position.y - middle.y) / unit + low * scale
        return {left = left, low = low, right = left + width * scale, high = low + height * scale}
    end

    local function cover(a, b)
        return math.min(a.right, b.right) - math.max(a.left, b.left) > 4 and math.min(a.high, b.high) - math.max(a.low, b.low) > 4
    end

    local function look(transform, scale, path, group)
        local object = transform.gameObject
        if not object.activeInHierarchy or object.name == "titleRoot" then return end  -- name plates follow the world
        if transform.localScale.x == 0 then return end  -- a hidden window
        local rect, label = object:Get("RectTransform"), object:Get("Label")
        local parent = path
        scale, path = scale * transform.localScale.y, path .. "/" .. object.name
        local isText = label and label.text ~= ""
        local isControl = object:Get("Button") or object:Get("InputField") or object:Get("Toggle") or object:Get("Slider")
        local isChecked = isControl or isText or object:Get("Mask") or object.name == "Frame" or object.name == "Panel"
        if rect and isChecked and math.abs(rect.size.x - screen.x) > 1 then  -- a backdrop covers the notch too
            local box = boxOf(rect, isText and label, transform.position, scale)
            if box.left < (notch - 0.5) * screen.x - 1 or box.right > screen.x / 2 + 1
                or box.low < -screen.y / 2 - 1 or box.high > screen.y / 2 + 1 then
                faults[#faults + 1] = path
            end
            if group and (isControl or isText) then
                for _, other in ipairs(boxes) do
                    local isRelated = other.parent == parent or path:sub(1, #other.path) == other.path
                    if other.group == group and not isRelated and cover(box, other) then
                        faults[#faults + 1] = path .. " covers " .. other.path
                    end
                end
                box.path, box.parent, box.group = path, parent, group
                boxes[#boxes + 1] = box
            end
        end
        if object:Get("Mask") then return end
        if object.name:find("^Guide|") then group = path end  -- the tutorial lies over everything
        group = group or path:match("^/UIRoot/(FirstUI)/") or path:match("^/UIRoot/[^/]+/(.+)")
        for i = 0, transform.childCount - 1 do look(transform:Child(i), scale, path, group) end
    end
    look(root.transform, 1 / unit, "")
    return table.concat(faults, ", ")
]]

-- With `isShot` it takes screenshots of the narrowest and the widest screen.
return function(name, isShot)
    for _, screen in ipairs(screens) do
        local size, notch = screen[1], screen.notch or 0
        device("cutout", ("0 %s 0 0"):format(notch))
        device("size", size)
        wait(0.1)
        if isShot and (size == "1024x768" or size == "1800x600") then shot(name .. "-" .. size) end
        local cut = lua("local notch = " .. notch .. faults)
        assert(cut == "", ("%s at %s: %s"):format(name, size, cut))
    end
end
