-- What the tutorial's overlay shows: a beating ring, and Ilva's words (Words.lua).
local function part(path) return gameObject.transform:FindChild(path) end

-- A free step darkens nothing, and its ring is small enough to leave the words beside the control free.
function Show(text, isFree)
    for _, side in ipairs {"Hole", "Left", "Right", "Above", "Below"} do
        part("GuideBg/" .. side).gameObject:SetActive(not isFree)
    end
    part("AssistShow/Pointer").gameObject:SetActive(not isFree)
    if isFree then part("IconFrame").gameObject:Get("RectTransform").size = Core.Vector2(58, 58) end
    gameObject.transform.parent:FindChild("ButtonSkip").gameObject:Ex_AddButtonReplace(function()
        AskPlayer(LanguageMnager.Get(97024), 97020, function() Core.GuideLuaLoader._instance:getDataForLua("Skip", {}) end)
    end)
    part("AssistShow/Bubble/Text").gameObject:Get("Label").text = LanguageMnager.Get(text)
    gameObject.transform.parent:FindChild("ButtonSkip/Text").gameObject:Get("Label").text = LanguageMnager.Get(97020)

    Core.Tween.To(part("IconFrame"), "localScale", Core.Vector3(1.15, 1.15, 1), 0.5):SetLoops(-1, Core.LoopKind.Yoyo)
end
