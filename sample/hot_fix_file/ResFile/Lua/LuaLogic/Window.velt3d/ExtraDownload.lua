-- Covers the choice of characters while the client fetches what the chosen one needs. The client
-- enters the world by itself afterwards.
local bus = Core.EventConnLua.Instance
local EVENT_EXRES_DOWNLOAD_PROGRESS = 1019
local totalFiles, totalBytes

local function show(files, bytes)
    local part = math.min(bytes / totalBytes, 1)
    fill.transform.localScale = Core.Vector3(part, 1, 1)
    rate:Get("Label").text = LanguageMnager.Format(95809, files, totalFiles) .. ("  ·  %d%%"):format(math.floor(part * 100))
end

local function onProgress(packet)
    show(packet:GetLong(0), packet:GetLong(1))
    if packet:GetLong(0) < totalFiles then return end
    CloseWindow(uiNameIdx)
    BeginWait(15)
end

function OnShow(parameters)
    totalFiles, totalBytes = parameters[1], math.max(parameters[2], 1)
    EndWait()  -- a download may take longer than the server's answer
    show(0, 0)
    bus:RegistEvent(EVENT_EXRES_DOWNLOAD_PROGRESS, "ExtraDownload", onProgress)
    UiLoadCompelte()
end

function OnHide() bus:RemoveEvent(EVENT_EXRES_DOWNLOAD_PROGRESS, "ExtraDownload", onProgress) end
