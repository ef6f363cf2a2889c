-- The news of a gift, which the client fills. It covers nothing, and goes by itself.
local seconds = 8
local shownAt

function OnShow()
    WriteTexts(gameObject, {["Frame/Ok/Text"] = 97143})
    shownAt = os.clock()
    Hear("page")
    UiLoadCompelte()
end

function OnHide() shownAt = nil end

-- The frame is as high as its text needs, which the client writes after `OnShow`, on a screen that may change.
local function makeRoom()
    local frame = gameObject.transform:FindChild("Frame")
    local more = GrowWithText(frame:FindChild("About").gameObject, 52) - 52
    local place = frame.gameObject:Get("RectTransform")
    place.size, place.anchoredPosition = Core.Vector2(480, 150 + more), Core.Vector2(-74, 184 + more / 2)
end

function Update()
    if not shownAt then return end
    makeRoom()
    if os.clock() - shownAt > seconds then CloseWindow(uiNameIdx) end
end
