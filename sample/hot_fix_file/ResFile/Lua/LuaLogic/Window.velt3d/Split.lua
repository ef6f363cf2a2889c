-- Splitting a stack. The client fills the window.
function OnShow()
    WriteTexts(gameObject, {["Frame/Title/Text"] = 97101, ["Frame/Split/Text"] = 97100})
    PopUp(gameObject.transform:Child(0).gameObject)
    UiLoadCompelte()
end
