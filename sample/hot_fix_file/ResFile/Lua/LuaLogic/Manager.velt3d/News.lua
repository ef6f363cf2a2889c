-- News with a window of its own, such as a gift. It comes beside the HUD, and gives way to a talk: then it comes
-- after it. Questions, and what is said about the connection, are no news and do not wait.
local pause = 1.5  -- seconds after a talk, for the next one may follow at once
local waiting, shown  -- by window, its parameters
local quietUntil = 0

News = {}
ForEachCharacter(function() waiting, shown = {}, {} end)

function News.Tell(window, ...) waiting[window] = {...} end

-- The HUD calls it in each frame, also while a large window has taken its place.
function News.Show()
    local window, parameters = next(waiting)
    local isFree = Core.UIMgr.Instance:GetUIStateEx("InGameUI") and not Dialogue.isTalking and os.clock() >= quietUntil
    if not window or not isFree then return end
    waiting[window], shown[window] = nil, parameters
    -- A window that opens keeps taps away for a moment. Nobody has asked for this one, so it swallows none.
    local mask = Core.UIRootManager.Instance.EmptyMask
    local wasActive = mask.activeSelf
    OpenWindow(window, table.unpack(parameters))
    mask:SetActive(wasActive)
end

function Dialogue.listeners.News()
    quietUntil = os.clock() + pause
    for window, parameters in pairs(Dialogue.isTalking and shown or {}) do
        if Core.UIMgr.Instance:GetUIStateEx(window) then
            CloseWindow(Core.UIMgr.GetUIWindowIdx(window))
            waiting[window] = waiting[window] or parameters
        end
    end
end
