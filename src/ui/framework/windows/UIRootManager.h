#pragma once

#include <string_view>

#include "core/frame/Singleton.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/RectTransform.h"

namespace game {

/// The fixed objects of the user interface, which all hang on "UIRoot". One that is missing throws
/// `MissingObject`.
class UIRootManager : public Singleton<UIRootManager> {
public:
    engine::SceneObject& mUIRoot();

    // The layers of windows.
    engine::SceneObject& FirstUI() { return Child(firstUI_, "FirstUI"); }
    engine::SceneObject& NotifyLv1() { return Child(notifyLv1_, "NotifyLv1"); }
    engine::SceneObject& SecondUI() { return Child(secondUI_, "SecondUI"); }
    engine::SceneObject& NotifyLv2() { return Child(notifyLv2_, "NotifyLv2"); }
    engine::SceneObject& PopWindowUI() { return Child(popWindowUI_, "PopWindowUI"); }
    engine::SceneObject& NotifyLv3() { return Child(notifyLv3_, "NotifyLv3"); }
    engine::SceneObject& LoadUI() { return Child(loadUI_, "LoadUI"); }

    engine::SceneObject& CoverPanel();  // for fades of the whole screen
    engine::SceneObject& DarkFrame() { return Child(darkFrame_, "DarkFrame"); }
    engine::SceneObject& EmptyMask() { return Child(emptyMask_, "EmptyMask"); }  // blocks taps
    engine::SceneObject& titleRoot() { return Child(titleRoot_, "titleRoot"); }  // name plates
    engine::SceneObject& UIEffectMgr() { return Child(effects_, "UIEffectMgr"); }
    engine::SceneObject& MapName() { return Child(mapName_, "MapName"); }
    engine::SceneObject& ScreenCapture() { return Child(screenCapture_, "ScreenCapture"); }
    engine::SceneObject& fps() { return Child(fps_, "fps"); }
    /// The image that `ScreenCapture` shows.
    engine::RawImage* CaptureImage();
    engine::RectTransform* UIRootRect();

    /// Shows or hides the name plates. They stay hidden while `SetTitlesCovered` says so.
    void SetTitleRootState(bool state);
    void SetTitlesCovered(bool areCovered);

private:
    friend class Singleton<UIRootManager>;
    using Cached = engine::Handle<engine::SceneObject>;

    UIRootManager() = default;
    engine::SceneObject& Child(Cached& cached, std::string_view name);
    void ShowTitles() const;  // nothing while there is no such root

    bool areTitlesWanted_ = true;
    bool areTitlesCovered_ = false;

    Cached root_, firstUI_, notifyLv1_, secondUI_, notifyLv2_, popWindowUI_, notifyLv3_, loadUI_;
    Cached cover_, darkFrame_, emptyMask_, titleRoot_, effects_, mapName_, screenCapture_, fps_;
};

}  // namespace game
