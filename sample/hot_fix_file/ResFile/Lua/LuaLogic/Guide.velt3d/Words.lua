-- Ilva's words in the tutorial. They stand below the ring, and keep on the screen, also when it changes its shape.
local margin = 12
local belowPointer, belowRing = -124, -51  -- where nothing is darkened, no pointer stands between
local least, padding = 124, 44  -- of its height
local lowestScreen = 576

local function place()
    local overlay, bubble = gameObject.transform.parent.parent, gameObject:Get("RectTransform")
    local isFree = not overlay:FindChild("GuideBg/Hole").gameObject.activeSelf
    local ring = gameObject.transform.parent.localPosition.x
    local screen = overlay.gameObject:Get("RectTransform").size
    local reach = (screen.x - bubble.size.x) / 2 - margin
    local x, y = math.max(-reach, math.min(ring, reach)) - ring, isFree and belowRing or belowPointer
    local words = gameObject.transform:FindChild("Text").gameObject:Get("Label")
    local height = math.max(least, words.preferredHeight + padding)
    if bubble.size.y ~= height then bubble.size = Core.Vector2(bubble.size.x, height) end
    y = y - height / 2
    -- On a higher screen Ilva, to whom the free step leads, would stand behind it.
    if isFree then y = y - math.max(0, screen.y - lowestScreen - height + least) end
    local old = bubble.anchoredPosition
    if math.abs(old.x - x) + math.abs(old.y - y) > 0.5 then bubble.anchoredPosition = Core.Vector2(x, y) end
end

OnEnable, Update = place, place
