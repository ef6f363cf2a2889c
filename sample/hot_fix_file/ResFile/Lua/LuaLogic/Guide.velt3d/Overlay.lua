-- What the tutorial's overlay shows: a beating ring, and Ilva's words on the side that has room.
local margin = 12
local besideRing = 270

local function part(path) return gameObject.transform:FindChild(path) end

-- A free step darkens nothing, and keeps its words off the stick, which is at the lower left.
function Show(text, isFree)
    for _, side in ipairs {"Hole", "Left", "Right", "Above", "Below"} do
        part("GuideBg/" .. side).gameObject:SetActive(not isFree)
    end
    part("AssistShow/Pointer").gameObject:SetActive(not isFree)
    gameObject.transform.parent:FindChild("ButtonSkip").gameObject:Ex_AddButtonReplace(function()
        AskPlayer(LanguageMnager.Get(97024), function() Core.GuideLuaLoader._instance:getDataForLua("Skip", {}) end)
    end)
    part("AssistShow/Bubble/Text").gameObject:Get("Label").text = LanguageMnager.Get(text)
    gameObject.transform.parent:FindChild("ButtonSkip/Text").gameObject:Get("Label").text = LanguageMnager.Get(97020)

    local bubble = part("AssistShow/Bubble").gameObject:Get("RectTransform")
    local ring = part("AssistShow").localPosition.x
    local reach = (gameObject:Get("RectTransform").size.x - bubble.size.x) / 2 - margin
    local x = math.max(-reach, math.min(isFree and ring + besideRing or ring, reach))
    bubble.anchoredPosition = Core.Vector2(x - ring, isFree and 0 or bubble.anchoredPosition.y)

    Core.Tween.To(part("IconFrame"), "localScale", Core.Vector3(1.15, 1.15, 1), 0.5):SetLoops(-1, Core.LoopKind.Yoyo)
end
