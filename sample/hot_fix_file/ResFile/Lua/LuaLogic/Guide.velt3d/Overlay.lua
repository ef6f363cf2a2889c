-- What the tutorial's overlay shows: a beating ring, and Ilva's words on the side that has room.
local margin = 12

local function part(path) return gameObject.transform:FindChild(path) end

function Show(text)
    part("AssistShow/Bubble/Text").gameObject:Get("Label").text = LanguageMnager.Get(text)
    gameObject.transform.parent:FindChild("ButtonSkip/Text").gameObject:Get("Label").text = LanguageMnager.Get(97020)

    local bubble = part("AssistShow/Bubble").gameObject:Get("RectTransform")
    local x = part("AssistShow").localPosition.x
    local reach = (gameObject:Get("RectTransform").size.x - bubble.size.x) / 2 - margin
    bubble.anchoredPosition = Core.Vector2(math.max(-reach, math.min(x, reach)) - x, bubble.anchoredPosition.y)

    Core.Tween.To(part("IconFrame"), "localScale", Core.Vector3(1.15, 1.15, 1), 0.5):SetLoops(-1, Core.LoopKind.Yoyo)
end
