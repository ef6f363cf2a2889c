-- Shows the hero from all sides, and plays clips and effects on him. The viewer looks for its model
-- below "ModelRoot", so the hero hangs there meanwhile.
local modelRoot, home

function OnShow()
    CloseWindow(Core.UINameEnum.GMPopPanel)
    local hero = Core.GhostMgr.Instance.Player
    if hero and not modelRoot then
        modelRoot = Core.SceneObject.Instantiate(Core.ResourceManager.Instance:LoadBundle("ResFile/UI/GM/ModelRoot", true, true))
        modelRoot.name, home = "ModelRoot", hero.transform.parent
        hero.transform:SetParent(modelRoot.transform)
    end
    surface:SetActive(true)
    Core.UIRootManager.Instance:SetTitleRootState(false)
    UiLoadCompelte()
end

function OnHide()
    speed:Get("Slider").value = 1  -- the viewer's time scale would outlast it
    surface:Get("Drag3DCamera"):Place()
    surface:SetActive(false)
    Core.UIRootManager.Instance:SetTitleRootState(true)
    if not modelRoot then return end
    local hero = modelRoot.transform:Child(0)
    if hero then hero:SetParent(home) end
    Core.SceneObject.DestroyNow(modelRoot)
    modelRoot = nil
end

function OnClick() CloseWindow(uiNameIdx) end
