-- Covers the other windows during a camera flight: black bars, its captions, and a way to skip it.
local captions, shownAt

function OnShow()
    local _, story = Stories.In(Core.GameSceneManager.Instance.SceneId)
    captions, shownAt = story and story.captions or {}, os.clock()
    caption:Get("Label").text = ""
    Core.NotifyMgr.Instance:RmvNotifyByType(Core.NotifyType.MapName)
    Core.Global.Instance:SetWorldCameraState(true)  -- a large window may have switched it off
    UiLoadCompelte()
end

function OnHide() captions = nil end

function Update()
    if captions and Core.Input.KeyDown("Escape") then return OnClick() end
    for i = #(captions or {}), 1, -1 do
        if os.clock() - shownAt >= captions[i][1] then
            caption:Get("Label").text = LanguageMnager.Get(captions[i][2])
            return
        end
    end
end

function OnClick()
    Core.UIMgr.Instance:ShowFade(0, 0, 0.4)
    Core.FbxCameraAnimation.Instance:BreakAnim()
end
