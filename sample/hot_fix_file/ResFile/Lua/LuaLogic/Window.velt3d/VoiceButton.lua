-- The button beside the chat that records a voice message while it is held.
local hint

function Awake()
    local button = gameObject.transform:FindChild("Button").gameObject
    button:SetActive(Voice.isAvailable)
    hint = button.transform:FindChild("Hint").gameObject
    hint.transform:FindChild("Text").gameObject:Get("Label").text = LanguageMnager.Get(95280)
    local listener = Core.EventTriggerListener.Get(button)
    listener.onDown = function()
        Voice.StartRecording()
        hint:SetActive(Voice.isRecording)
    end
    listener.onUp = function() OnDisable() end
end

function OnEnable()
    if Voice.isAvailable then Voice.LogIn() end
end

function OnDisable()
    Voice.StopRecording()
    if hint then hint:SetActive(false) end
end
