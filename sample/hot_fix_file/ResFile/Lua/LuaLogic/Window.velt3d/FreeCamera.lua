-- Flies the game camera through the map.
local control

function OnShow()
    CloseWindow(Core.UINameEnum.GMPopPanel)
    local rig = Core.Global.Instance.Camera_Game_Root
    control = control or rig:Add("EditorCameraControl")
    control.x, control.y = rig.transform.euler.y, rig.transform.euler.x  -- or the first turn jumps
    control.xSpeed, control.ySpeed, control.scrollSpeed = 20, 20, 0.6
    Core.UIRootManager.Instance:SetTitleRootState(false)
    UiLoadCompelte()
end

function OnHide()
    if control then Core.SceneObject.DestroyNow(control) end
    control = nil
    Core.UIRootManager.Instance:SetTitleRootState(true)
end

function OnClick() CloseWindow(uiNameIdx) end
