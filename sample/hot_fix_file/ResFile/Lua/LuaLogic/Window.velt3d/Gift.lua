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

function Update()
    if shownAt and os.clock() - shownAt > seconds then CloseWindow(uiNameIdx) end
end
