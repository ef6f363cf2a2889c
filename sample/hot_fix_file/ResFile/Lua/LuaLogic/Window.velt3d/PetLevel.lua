-- The pet's new level. The client fills the window.
function OnShow()
    WriteTexts(gameObject, {["Frame/LevelName"] = 97121})
    PopUp(gameObject.transform:Child(0).gameObject)
    UiLoadCompelte()
end
