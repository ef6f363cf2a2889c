-- Ilva's words in the tutorial. They keep on the screen, also when it changes its shape: below or above the
-- ring, or beside it where nothing is darkened.
local margin, besideRing = 12, 270

local function place()
    local overlay, bubble = gameObject.transform.parent.parent, gameObject:Get("RectTransform")
    local isBeside = not overlay:FindChild("GuideBg/Hole").gameObject.activeSelf
    local ring = gameObject.transform.parent.localPosition.x
    local reach = (overlay.gameObject:Get("RectTransform").size.x - bubble.size.x) / 2 - margin
    local x = math.max(-reach, math.min(isBeside and ring + besideRing or ring, reach)) - ring
    local old = bubble.anchoredPosition
    local y = isBeside and 0 or old.y
    if math.abs(old.x - x) + math.abs(old.y - y) > 0.5 then bubble.anchoredPosition = Core.Vector2(x, y) end
end

OnEnable, Update = place, place
