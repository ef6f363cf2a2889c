-- The captions of the ring beside the HUD. The rest of the window is the client's.
function OnShow()
    gameObject.transform:FindChild("Disc/Running").gameObject:Get("Label").text = LanguageMnager.Get(95800)
    gameObject.transform:FindChild("Disc/Done").gameObject:Get("Label").text = LanguageMnager.Get(95801)
    UiLoadCompelte()
end
