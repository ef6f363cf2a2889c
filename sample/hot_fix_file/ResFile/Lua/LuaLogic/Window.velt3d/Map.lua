-- The frame of the two maps. It covers the world, and tells of a flight that the server refuses.
local EVENT_FUNC_DATA_RESPONSE = 13012
local bus = Core.EventConnLua.Instance

local function onResponse(packet)
    if packet:GetShort(0) ~= FuncProp.FlyToMap then return end
    local code = packet:GetInt(1)
    if code ~= 0 then TellError(code) end
    CloseWindow(uiNameIdx)
end

function OnShow()
    WriteTexts(gameObject, {["Title/Text"] = 97001})
    Core.Global.Instance:SetWorldCameraState(false)
    Hear("page")
    bus:RegistEvent(EVENT_FUNC_DATA_RESPONSE, "Map", onResponse)
    UiLoadCompelte()
end

function OnHide()
    bus:RemoveEvent(EVENT_FUNC_DATA_RESPONSE, "Map", onResponse)
    UncoverWorld()
end
