-- The details of the background download, with a picture that comes with one of its packs.
local background, sprites = Core.SilentDownloadManager.Instance, Core.SpriteManager.Instance
local previewName = "loading_reeds"

local function showPacks()
    local isRunning = background:IsNeedSilent()
    note:Get("Label").text = LanguageMnager.Get(isRunning and 95803 or 95804)
    hurry:SetActive(isRunning)
    sprites:RmvTexture2D(previewName)  -- it may have been the default picture
    preview:Get("RawImage").texture = sprites:GetTexture2D(previewName)
end

function OnShow()
    frame:Get("SilentDownloadProgress"):InitData(
        fill.transform, rate:Get("Label"), bytes:Get("Label"), files:Get("Label"))
    background:AddZipIDChange(showPacks)
    PopUp(frame)
    UiLoadCompelte()
end

function OnHide()
    frame:Get("SilentDownloadProgress"):ClearData()
    background:RmvZipIDChange(showPacks)
end

function OnClick(button)
    Hear("click")
    if button == "Close" then return CloseWindow(uiNameIdx) end
    local bundles, size = Downloads.Missing()
    OpenWindow("DownExResPanel", bundles, size, function() CloseWindow("DownExResPanel") end)
end
