-- Whether everything on the screen can be hit by a finger and read: local faults = include("lib/sizes.lua")(notch)
-- gives a line for each fault. The notch takes that part of the screen's width on the left. A script that runs without
-- rasterising sets `isBlind`, and hears nothing of contrasts.

-- Millimetres
local phoneHeight, tabletHeight = 65, 122
local smallestTarget, smallestGap, smallestText = 7, 1, 2.2
local largeText, largeBoldText = 3.8, 2.96

local contrast, contrastOfLargeText = 4.5, 3

-- What takes touches and what is written, in pixels, without what lies below a window that covers the screen.
local shown = [[
    local root = Core.SceneObject.Find("UIRoot")
    local screen, middle, unit = root:Get("RectTransform").size, root.transform.position, root.transform.localScale.y
    local corner = middle + Core.Vector3(screen.x, screen.y, 0) * (unit / 2)
    local pixels = Core.SceneObject.Find("UICamera"):Get("Camera"):WorldToScreen(corner)
    local found = {width = screen.x, height = screen.y, pixels = pixels.y, targets = {}, texts = {}, frames = {}}

    local function boxOf(rect, position, scale)
        local left = (position.x - middle.x) / unit - rect.pivot.x * rect.size.x * scale + screen.x / 2
        local low = (position.y - middle.y) / unit - rect.pivot.y * rect.size.y * scale + screen.y / 2
        return {left = left, low = low, right = left + rect.size.x * scale, high = low + rect.size.y * scale}
    end

    -- The part that a mask leaves.
    local function cut(box, mask)
        if not mask then return box end
        return {left = math.max(box.left, mask.left), low = math.max(box.low, mask.low),
                right = math.min(box.right, mask.right), high = math.min(box.high, mask.high)}
    end

    -- A label is larger than its text.
    local function textBox(box, label, scale)
        local width, height = box.right - box.left, box.high - box.low
        local textWidth, textHeight = label.preferredWidth * scale, label.preferredHeight * scale
        local isCut = not label.bestFit and not label.ellipsis and (textHeight > height + 4 or not label.wrap and textWidth > width + 4)
        -- A name may end with dots, a sentence may not.
        local isSentence = label.text:find("%a%a+ %S+ %a+ ") or label.text:find("%S %S+[.?!]$")
        isCut = isCut or isSentence and label.isShortened
        textWidth, textHeight = math.min(textWidth, width), math.min(textHeight, height)
        local left = box.left + (width - textWidth) * (label.alignment % 3) / 2
        local low = box.low + (height - textHeight) * (2 - label.alignment // 3) / 2
        return {left = left, low = low, right = left + textWidth, high = low + textHeight, isCut = isCut}
    end

    local function look(transform, scale, path, group, mask, alpha)
        local object = transform.gameObject
        if not object.activeInHierarchy or object.name == "titleRoot" then return end  -- name plates follow the world
        if transform.localScale.x == 0 then return end  -- a hidden window
        local canvasGroup, rect, parent = object:Get("CanvasGroup"), object:Get("RectTransform"), path
        alpha = alpha * (canvasGroup and canvasGroup.alpha or 1)
        if alpha <= 0.01 then return end
        scale, path = scale * transform.localScale.y, path .. "/" .. object.name
        local box = rect and boxOf(rect, transform.position, scale)
        local image = object:Get("Image") or object:Get("RawImage")
        if box and image and image.enabled and image.takesPointer and image.color.a > 0.3
            and box.right - box.left >= screen.x - 1 and box.high - box.low >= screen.y - 1 then
            found.targets, found.texts, found.frames = {}, {}, {}
        end
        local control = object:Get("Button") or object:Get("InputField") or object:Get("Toggle") or object:Get("Slider")
        local function add(list, entry)
            entry.path, entry.parent, entry.group, entry.isMasked = path, parent, group, mask ~= nil
            list[#list + 1] = entry
        end
        -- Over a free HUD the tutorial's ring takes the taps of the control below it.
        local isStandIn = object.name == "IconFrame" and group == "FirstUI"
        if control and control.enabled and not isStandIn then
            local seen = cut(box, mask)
            if seen.right > seen.left and seen.high > seen.low then
                seen.isWhole = seen.right - seen.left > box.right - box.left - 1 and seen.high - seen.low > box.high - box.low - 1
                add(found.targets, seen)
            end
        end
        local label = object:Get("Label")
        if label and label.enabled and label.text:find("%S") then
            local whole = textBox(box, label, scale)
            local seen = cut(whole, mask)
            local isFading = label.color.a * alpha < 0.3
            if not isFading and seen.right > seen.left + 2 and seen.high > seen.low + 2 then
                -- One that stands on a plate ends there.
                local plate = transform.parent.gameObject:Get("Image")
                local below = plate and plate.enabled and boxOf(plate.rectTransform, transform.parent.position, scale / transform.localScale.y)
                local middle, height = (whole.left + whole.right) / 2, (whole.low + whole.high) / 2
                seen.isBeyond = below and plate.color.a > 0.3 and height > below.low and height < below.high
                    and middle > below.left and middle < below.right and (whole.left < below.left - 1 or whole.right > below.right + 1)
                seen.isBroken = label.hasBrokenWord and not object:Get("LinkImageText") and not object:Get("WebLinkText")
                local color, outline = label.color, object:Get("Outline")
                local saysSo = mask and mask.more and mask.more.activeSelf
                seen.isCut = whole.isCut and not (mask and mask.isList) and not saysSo or seen.right < whole.right - 4 or seen.left > whole.left + 4
                seen.size, seen.isBold = label.fontSize * scale, label.fontStyle % 2 == 1
                seen.color, seen.text = {color.r, color.g, color.b, color.a * alpha}, label.text
                seen.isDisabled = transform.parent.gameObject:Get("Button") and not transform.parent.gameObject:Get("Button").interactable
                if outline then seen.outline = {outline.color.r, outline.color.g, outline.color.b} end
                add(found.texts, seen)
            end
        end
        if box and (object:Get("Mask") or object.name == "Frame" or object.name == "Panel")
            and math.abs(rect.size.x - screen.x) > 1 then  -- a backdrop covers the notch too
            add(found.frames, cut(box, mask))
        end
        if object:Get("Mask") then
            mask = cut(box, mask)
            mask.isList = object:Get("ScrollView") ~= nil
            local more = transform.parent:FindChild("More")
            mask.more = more and more.gameObject  -- three dots
        end
        local hole = object.name:find("^Guide|") and transform:FindChild("InfoPanel/GuideBg/Hole")
        if hole and hole.gameObject.activeSelf then  -- this step of the tutorial darkens everything else
            group, found.targets, found.texts, found.frames = path, {}, {}, {}
        end
        group = group or path:match("^/UIRoot/(FirstUI)/") or path:match("^/UIRoot/[^/]+/(.+)")
        for i = 0, transform.childCount - 1 do look(transform:Child(i), scale, path, group, mask, alpha) end
    end
    look(root.transform, 1 / unit, "", nil, nil, 1)
    return found
]]

local function luminance(color)
    local parts = {}
    for i = 1, 3 do
        local part = color[i]
        parts[i] = part <= 0.04045 and part / 12.92 or ((part + 0.055) / 1.055) ^ 2.4
    end
    return 0.2126 * parts[1] + 0.7152 * parts[2] + 0.0722 * parts[3]
end

local function contrastOf(text, ground)
    local alpha, color = text.color[4], {}
    for i = 1, 3 do color[i] = text.color[i] * alpha + ground[i] * (1 - alpha) end
    local a, b = luminance(color), luminance(text.outline or ground)
    return (math.max(a, b) + 0.05) / (math.min(a, b) + 0.05)
end

-- How far two boxes lie apart; 0 where they touch.
local function gapOf(a, b)
    local x = math.max(a.left - b.right, b.left - a.right, 0)
    local y = math.max(a.low - b.high, b.low - a.high, 0)
    return math.sqrt(x * x + y * y)
end

local function cover(a, b)
    return math.min(a.right, b.right) - math.max(a.left, b.left) > 4
        and math.min(a.high, b.high) - math.max(a.low, b.low) > 4
end

local function within(inner, outer) return inner:sub(1, #outer + 1) == outer .. "/" end

return function(notch)
    local found, faults = lua(shown), {}
    local isTablet = found.width / found.height < 1.5
    local millimetre = found.height / (isTablet and tabletHeight or phoneHeight)
    local pixel = found.pixels / found.height
    local function fault(...) faults[#faults + 1] = string.format(...) end

    for _, list in ipairs {found.targets, found.texts, found.frames} do
        for _, box in ipairs(list) do
            local isBackdrop = box.right - box.left > 0.9 * found.width and box.high - box.low > 0.9 * found.height
            if not isBackdrop and (box.left < (notch or 0) * found.width - 1 or box.right > found.width + 1 or box.low < -1 or box.high > found.height + 1) then
                fault("%s reaches beyond the screen", box.path)
            end
        end
    end

    for i, target in ipairs(found.targets) do
        local side = math.min(target.right - target.left, target.high - target.low) / millimetre
        if target.isWhole and side < smallestTarget - 0.05 then fault("%s is %.1f mm small", target.path, side) end
        for k = 1, i - 1 do
            local other = found.targets[k]
            local gap = gapOf(target, other) / millimetre
            if gap < smallestGap - 0.05 and not within(target.path, other.path) and not within(other.path, target.path) then
                fault("%s is %.1f mm from %s", target.path, gap, other.path)
            end
        end
    end

    local boxes = {}
    for i, text in ipairs(found.texts) do
        local isNotice = within(text.path, "/UIRoot/NotifyLv2/Function")
        local margin = text.size / 4  -- so that most of the box is ground
        boxes[i] = {(text.left - margin) * pixel, (text.low - margin) * pixel, (text.right + margin) * pixel, (text.high + margin) * pixel}
        if text.isCut then fault("%s is cut", text.path) end
        if text.isBeyond then fault("%s leaves its plate", text.path) end
        if text.isBroken then fault("%s breaks a word", text.path) end
        if text.size / millimetre < smallestText then fault("%s has letters of %.1f mm", text.path, text.size / millimetre) end
        for _, list in ipairs {found.targets, found.texts} do
            for _, other in ipairs(list) do
                local isRelated = other.parent == text.parent or within(text.path, other.path) or within(other.path, text.path)
                -- A notice leaves free what can be tapped, but for large windows.
                local mustFit = other.group == text.group
                    or isNotice and list == found.targets and within(other.path, "/UIRoot/FirstUI")
                if mustFit and not isRelated and cover(text, other) then
                    fault("%s lies over %s", text.path, other.path)
                end
            end
        end
    end
    for i, ground in ipairs(not isBlind and #boxes > 0 and colors(boxes) or {}) do
        local text = found.texts[i]
        local size = text.size / millimetre
        local isLarge = size >= (text.isBold and largeBoldText or largeText)
        local measured = ground[1] and contrastOf(text, ground)
        if measured and not text.isDisabled and measured < (isLarge and contrastOfLargeText or contrast) then
            fault("%s has a contrast of %.1f", text.path, measured)
        end
    end
    return faults
end
