-- The caption of the download at full speed. The rest of the window is the client's.
function OnShow()
    gameObject.transform:FindChild("Note").gameObject:Get("Label").text = LanguageMnager.Get(95800)
    UiLoadCompelte()
end
