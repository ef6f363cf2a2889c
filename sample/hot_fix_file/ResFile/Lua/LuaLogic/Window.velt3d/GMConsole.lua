-- The GM console. The client runs its lines.
function OnShow()
    WriteTexts(gameObject, {["Bar/Line/Hint"] = 97300})
    UiLoadCompelte()
end
