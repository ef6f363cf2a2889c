-- The button beside the chat that records a voice message while it is held. Only who lets go of it sends the message.
local hint

function Awake()
    local button = gameObject.transform:FindChild("Button").gameObject
    button:SetActive(Voice.isAvailable)
    hint = button.transform:FindChild("Hint").gameObject
    hint.transform:FindChild("Text").gameObject:Get("Label").text = LanguageMnager.Get(95280)
    local listener = Core.EventTriggerListener.Get(button)
    listener.onDown = Voice.StartRecording
    listener.onUp = Voice.StopRecording
    listener.onCanceled = Voice.DropRecording
    Voice.onChange = function(isRecording) hint:SetActive(isRecording) end
end

function OnDisable() Voice.DropRecording() end
