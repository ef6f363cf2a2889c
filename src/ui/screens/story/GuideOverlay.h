#pragma once

#include <optional>

#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "ui/screens/story/GuideTools.h"

namespace game {

/// On an overlay of `GuideTools`. It ends once: by a tap, by skipping, when its time is up, or when
/// its control is destroyed, which counts as skipped. While the control's window is closed or
/// covered, it is hidden, too, and its time stands still. The same goes for a hint whose control is
/// inactive; a forced guide ends then.
class GuideOverlay final : public engine::Component {
public:
    struct Options {
        engine::Handle<engine::SceneObject> icon;
        GuideTools::Callback callback;
        bool isForced = false;
        bool isOnTop = false;
        bool replacesAction = false;
        float autoSeconds = 0;  // until it performs the action itself; 0 for never
    };

    void Begin(Options options);
    void OnFrame() override;
    void OnDestroyed() override { ReleaseControl(); }

private:
    engine::SceneObject* Part(const char* path) const;
    /// However small its parent is.
    void CoverLayer() const;
    void PointAtControl() const;
    void HideWithControl();
    /// Keeps a forced guide's control from acting by itself.
    void HoldControl();
    void ReleaseControl();
    void OnTap(engine::SceneObject*);
    void OnSkip(engine::SceneObject*);
    void Perform() { End(/*isSkipped=*/false); }
    void End(bool isSkipped);

    Options options_;
    bool hasEnded_ = false;
    bool isHidden_ = false;  // with its control
    // The control's states before `HoldControl`.
    bool hadPointerReceiver_ = false;
    std::optional<bool> wasAnimated_;
    std::optional<bool> wasInteractable_;
};

}  // namespace game
