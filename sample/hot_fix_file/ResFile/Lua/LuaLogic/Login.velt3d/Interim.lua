-- The first picture: the name of the game over the evening, until the player wants to begin.
require("LuaLogic/Login/Road")
local isShown = false
local pulse

function OnShow()
    isShown = true
    LoginScene.Show(nil)
    local group = title:Get("CanvasGroup")
    group.alpha = 0
    Core.Tween.To(group, "alpha", 1, 1.2)
    if pulse then pulse:Kill(false) end
    call:Get("CanvasGroup").alpha = 1
    pulse = Core.Tween.To(call:Get("CanvasGroup"), "alpha", 0.35, 0.9)
        :SetLoops(-1, Core.LoopKind.Yoyo):SetEase(Core.Ease.InOutSine)
    UiLoadCompelte()
end

function OnHide()
    isShown = false
    if pulse then pulse:Kill(false) end
end

function Update()
    if isShown and (Core.Input.KeyDown("Return") or Core.Input.KeyDown("Space")) then OnClick("Start") end
end

function OnClick(button)
    Hear("click")
    local steps = LoginRoad.steps
    if button == "News" then
        LoginRoad.Go(steps.AnnouncementPanel, steps.LoginInterim)
    elseif button == "Terms" then
        LoginRoad.Go(steps.Xieyi, steps.LoginInterim, 1)
    elseif Core.SystemDefine.IS_VELT_ANDROID and not Core.SdkManager.Instance:IsCheckPlatform(0) then
        Core.SdkManager.Instance:LoginReq()  -- an edition has accounts of its own; the client takes the answer
    else
        LoginRoad.Go(steps.Login)
    end
end
