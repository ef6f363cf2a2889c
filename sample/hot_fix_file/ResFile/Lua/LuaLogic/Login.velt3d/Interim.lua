-- The first picture: the name of the game over the evening, until the player wants to begin.
require("LuaLogic/Login/Road")
local isShown = false
local isFirst = true
local pulses = {}

local function fade(object, from, to, seconds)
    local group = object:Get("CanvasGroup")
    group.alpha = from
    return Core.Tween.To(group, "alpha", to, seconds)
end

-- Moves a value up and down for as long as the window is shown.
local function pulse(target, field, from, to, seconds)
    target[field] = from
    pulses[#pulses + 1] = Core.Tween.To(target, field, to, seconds)
        :SetLoops(-1, Core.LoopKind.Yoyo):SetEase(Core.Ease.InOutSine)
end

-- Over the middle of the screen, from which a notch may push the window.
local function centre(object)
    local area, rect = gameObject.transform.parent.gameObject:Get("RectTransform"), object:Get("RectTransform")
    rect.anchoredPosition = Core.Vector2(-(area.offsetMin.x + area.offsetMax.x) / 2, rect.anchoredPosition.y)
end

function OnShow()
    isShown = true
    for _, object in ipairs {dusk, title, call} do centre(object) end
    LoginScene.Show(nil)
    LoginScene.ShowLogo(true)
    dusk:SetActive(isFirst)
    service:SetActive(LoginRoad.hasService)
    if isFirst then  -- the picture of the start-up goes, and its title stays
        isFirst = false
        Core.Tween.To(dusk:Get("RawImage"), "color", Core.Color(1, 1, 1, 0), 1.2)
            :OnComplete(function() dusk:SetActive(false) end)
        for _, object in ipairs {shade, motto, news, terms, privacy, service} do fade(object, 0, 1, 1.2) end
    end
    if not Core.SystemDefine.IS_VELT_ANDROID then
        call.transform:FindChild("Text").gameObject:Get("Label").text = LanguageMnager.Get(94006)
    end
    pulse(call:Get("CanvasGroup"), "alpha", 1, 0.75, 1.1)
    pulse(lamp:Get("Image"), "color", Core.Color(1, 0.72, 0.36, 0.75), Core.Color(1, 0.66, 0.3, 0.45), 1.7)
    UiLoadCompelte()
end

function OnHide()
    isShown = false
    LoginScene.ShowLogo(false)
    for _, each in ipairs(pulses) do each:Kill(false) end
    pulses = {}
end

function Update()
    if not isShown or LoginRoad.IsCovered() then return end
    if Core.Input.KeyDown("Return") or Core.Input.KeyDown("Space") then OnClick("Start") end
end

function OnClick(button)
    Hear("click")
    local steps = LoginRoad.steps
    if button == "News" then
        LoginRoad.Go(steps.AnnouncementPanel, steps.LoginInterim)
    elseif LoginRoad.documents[button] then
        LoginRoad.Go(steps.Xieyi, steps.LoginInterim, LoginRoad.documents[button])
    elseif button == "Service" then
        Core.SdkManager.Instance:GetCustomerService()
    elseif LoginRoad.isEdition then
        Core.SdkManager.Instance:LoginReq()
    else
        LoginRoad.Go(steps.Login)
    end
end
