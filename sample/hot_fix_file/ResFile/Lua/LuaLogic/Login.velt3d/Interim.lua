-- The first picture: the name of the game over the evening, until the player wants to begin.
require("LuaLogic/Login/Road")
local UI = Core.UIMgr
local isShown = false
local pulse

function OnShow()
    isShown = true
    LoginScene.Show(nil)
    local group = title:Get("CanvasGroup")
    group.alpha = 0
    UI.Tween.To(group, "alpha", 1, 1.2)
    if pulse then pulse:Kill(false) end
    call:Get("CanvasGroup").alpha = 1
    pulse = UI.Tween.To(call:Get("CanvasGroup"), "alpha", 0.35, 0.9)
        :SetLoops(-1, UI.LoopKind.Yoyo):SetEase(UI.Ease.InOutSine)
    UiLoadCompelte()
end

function OnHide()
    isShown = false
    if pulse then pulse:Kill(false) end
end

function Update()
    if isShown and (UI.Input.KeyDown("Return") or UI.Input.KeyDown("Space")) then OnClick("Start") end
end

function OnClick(button)
    Hear("click")
    local steps = LoginRoad.steps
    if button == "News" then
        LoginRoad.Go(steps.AnnouncementPanel, steps.LoginInterim)
    elseif button == "Terms" then
        LoginRoad.Go(steps.Xieyi, steps.LoginInterim, 1)
    else
        LoginRoad.Go(steps.Login)
    end
end
