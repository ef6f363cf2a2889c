-- Ilva's words in the tutorial. They stand below the ring, and keep on the screen, also when it changes its shape.
local margin = 12
local belowPointer, belowRing = -186, -113  -- where nothing is darkened, no pointer stands between

local function place()
    local overlay, bubble = gameObject.transform.parent.parent, gameObject:Get("RectTransform")
    local isFree = not overlay:FindChild("GuideBg/Hole").gameObject.activeSelf
    local ring = gameObject.transform.parent.localPosition.x
    local reach = (overlay.gameObject:Get("RectTransform").size.x - bubble.size.x) / 2 - margin
    local x, y = math.max(-reach, math.min(ring, reach)) - ring, isFree and belowRing or belowPointer
    local old = bubble.anchoredPosition
    if math.abs(old.x - x) + math.abs(old.y - y) > 0.5 then bubble.anchoredPosition = Core.Vector2(x, y) end
end

OnEnable, Update = place, place
