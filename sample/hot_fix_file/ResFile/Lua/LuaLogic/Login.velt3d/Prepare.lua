-- The account is known: where to play, and off.
require("LuaLogic/Login/Road")
local isShown = false
local sparkle  -- over the button that leads on

function OnShow()
    isShown = true
    LoginScene.Show(nil)
    local chosen = Core.GameMain.Instance.mLoginSvrInfo
    realm.transform:FindChild("Name").gameObject:Get("Label").text =
        chosen.serverName ~= "" and Core.Markup.Escape(chosen.serverName) or LanguageMnager.Get(94024)
    realm.transform:FindChild("Light").gameObject:Get("Image").color = LoginRoad.StateOf(chosen).color
    account:Get("Label").text = LanguageMnager.Format(94020, Core.Markup.Escape(LoginRoad.account))
    sparkle = sparkle or Core.UIEffectMgr.Instance:StepCreateEffect(
        "UI/Sparkle", gameObject.transform:FindChild("Enter").gameObject, nil, false, true)
    UiLoadCompelte()
end

function OnHide()
    isShown = false
    Core.UIEffectMgr.Instance:AddDeleteList(sparkle)
    sparkle = nil
end

function Update()
    if not isShown or LoginRoad.IsCovered() then return end
    if Core.Input.KeyDown("Return") then OnClick("Enter") end
    if Core.Input.KeyDown("Escape") then OnClick("Switch") end
end

function OnClick(button)
    Hear("click")
    if button == "Switch" then
        LoginRoad.Go(LoginRoad.steps.Login)
    elseif button == "Realms" or Core.GameMain.Instance.mLoginSvrInfo.serverIp == "" then
        LoginRoad.AskForRealms()
    else
        LoginRoad.Connect()
    end
end
