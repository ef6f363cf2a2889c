-- The captions of the ring beside the HUD, which a talk hides. The rest of the window is the client's.
local function makeRoom()
    local scale = Dialogue.isTalking and 0 or 1
    gameObject.transform:FindChild("Disc").localScale = Core.Vector3(scale, scale, 1)
end

function OnShow()
    gameObject.transform:FindChild("Disc/Running").gameObject:Get("Label").text = LanguageMnager.Get(95800)
    gameObject.transform:FindChild("Disc/Done").gameObject:Get("Label").text = LanguageMnager.Get(95801)
    Dialogue.listeners.DownloadRing = makeRoom
    makeRoom()
    UiLoadCompelte()
end

function OnHide() Dialogue.listeners.DownloadRing = nil end
