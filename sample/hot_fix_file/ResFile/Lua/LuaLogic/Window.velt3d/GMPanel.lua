-- The GM panel. The client runs its pages.
function OnShow()
    CloseWindow(Core.UINameEnum.GMPopPanel)  -- Return now belongs to the panel's fields
    frame:SetActive(true)
    Core.GMManager.Instance.goPanel = frame
    frame.transform:FindChild("Base/Command").gameObject:Get("InputField").text = ""
    frame:Get("GMPanelManager"):Init()
    UiLoadCompelte()
end

function OnHide() frame:SetActive(false) end

function OnClick() CloseWindow(uiNameIdx) end
