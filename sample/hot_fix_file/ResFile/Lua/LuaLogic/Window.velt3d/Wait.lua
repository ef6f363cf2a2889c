-- The wait for the server. During a reconnect it says what is going on.
local shownAttempt = 0

local function part(name) return gameObject.transform:FindChild(name).gameObject end

local function show(attempt)
    shownAttempt = attempt
    part("Reconnect"):SetActive(attempt > 0)
    part("Reconnect/Attempt"):Get("Label").text = LanguageMnager.Format(94075, attempt, Reconnect.attempts)
end

-- The session counts an attempt only after it has shown this window.
function Update()
    local attempt = 0
    if Reconnect.IsRunning() then
        local session = Core.GameMain.Instance
        -- The sum becomes smaller for a moment when the server answers.
        attempt = math.max(session.reconnectCount + session.answeredCount, shownAttempt, 1)
    end
    if attempt ~= shownAttempt then show(attempt) end
end

function OnShow()
    if not Reconnect.IsRunning() then show(0) end
    part("Reconnect/Title"):Get("Label").text = LanguageMnager.Get(94074)
    part("Reconnect"):Get("RectTransform").size = Core.Vector2(480, 68 + GrowWithText(part("Reconnect/Title"), 40))
end
