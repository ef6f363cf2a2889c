-- Tells or asks the player something. It is opened with: the text, the number of the layout, twice an
-- object and what to call (for yes, then for no), and the words on the two buttons.
local ONLY_CANCEL, BOTH, WITH_COUNTDOWN = 1, 2, 6
local answers = {}

function OnShow(params)
    PopUp(frame)
    message:Get("Label").text = params[1] or ""
    local layout = math.tointeger(tonumber(params[2])) or 0
    answers = {Ok = params[4], Cancel = params[6]}
    ok:SetActive(layout ~= ONLY_CANCEL)
    cancel:SetActive(layout == ONLY_CANCEL or layout == BOTH or layout == WITH_COUNTDOWN)
    ok.transform:FindChild("Text").gameObject:Get("Label").text = params[7] or LanguageMnager.Get(82249)
    cancel.transform:FindChild("Text").gameObject:Get("Label").text = params[8] or LanguageMnager.Get(82254)
    UiLoadCompelte()
end

function OnClick(button)
    local answer = answers[button]
    CloseWindow(uiNameIdx)
    if answer then answer() end
end
