-- The account is known: where to play, and off.
require("LuaLogic/Login/Road")
local isShown = false
local sparkle  -- over the button that leads on

-- Minors may play for a limited time. The account service knows of whom and how long.
local bus, limitEvent = Core.EventConnLua.Instance, 50435
local function secondsLeft()
    local login = Core.LoginUIMgr.Instance
    return login and login:getFcm() and login:getSecondes() or nil
end

local function showLimit()
    local seconds = secondsLeft()
    limit:SetActive(seconds ~= nil)
    if not seconds then return end
    limit.transform:FindChild("Text").gameObject:Get("Label").text = seconds > 0
        and LanguageMnager.Format(94025, Core.UIDataMgr.timeToStringStr(seconds, 1)) or LanguageMnager.Get(94026)
end

function OnShow()
    isShown = true
    LoginScene.Show(nil)
    local chosen = Core.GameMain.Instance.mLoginSvrInfo
    realm.transform:FindChild("Name").gameObject:Get("Label").text =
        chosen.serverName ~= "" and Core.Markup.Escape(chosen.serverName) or LanguageMnager.Get(94024)
    realm.transform:FindChild("Light").gameObject:Get("Image").color = LoginRoad.StateOf(chosen).color
    account:Get("Label").text = LoginRoad.isEdition and LanguageMnager.Get(94010)  -- it keeps the name
        or LanguageMnager.Format(94020, Core.Markup.Escape(LoginRoad.account))
    sparkle = sparkle or Core.UIEffectMgr.Instance:StepCreateEffect(
        "UI/Sparkle", gameObject.transform:FindChild("Enter").gameObject, nil, false, true)
    bus:RegistEvent(limitEvent, "Prepare", showLimit)
    showLimit()
    Core.HttpMsgUtils.CheckFCM()
    UiLoadCompelte()
end

function OnHide()
    isShown = false
    Core.UIEffectMgr.Instance:AddDeleteList(sparkle)
    sparkle = nil
    bus:RemoveEvent(limitEvent, "Prepare", showLimit)
end

function Update()
    if not isShown or LoginRoad.IsCovered() then return end
    if Core.Input.KeyDown("Return") then OnClick("Enter") end
    if Core.Input.KeyDown("Escape") then OnClick("Switch") end
end

function OnClick(button)
    Hear("click")
    if button == "Switch" then
        if LoginRoad.isEdition then return Core.SdkManager.Instance:SwitchReq() end  -- leads to the title
        LoginRoad.Go(LoginRoad.steps.Login)
    elseif button == "Realms" or Core.GameMain.Instance.mLoginSvrInfo.serverIp == "" then
        LoginRoad.AskForRealms()
    elseif (secondsLeft() or 1) <= 0 then
        TellPlayer(94026)
    else
        LoginRoad.Connect()
    end
end
