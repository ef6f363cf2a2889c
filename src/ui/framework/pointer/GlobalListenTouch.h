#pragma once

#include "core/frame/Singleton.h"
#include "engine/ui/controls/Button.h"
#include "ui/framework/pointer/UISound.h"

namespace game {

/// Plays a sound for a press on a button whose component is disabled. Whoever wants that calls
/// `OnUpdate` in each frame.
class GlobalListenTouch : public Singleton<GlobalListenTouch> {
public:
    /// Returns the pointer in the units of the object "Canvas", from its centre; zero without one.
    static engine::Vector3 MousePosToCanvasPos();

    int soundid = UISound::kRefused;
    engine::Handle<engine::Button> mBtn;  // the last one found

    /// True when a button lies under the pointer, also behind other widgets.
    bool CheckPointerBtn();
    void OnUpdate();

private:
    friend class Singleton<GlobalListenTouch>;
    GlobalListenTouch() = default;
};

}  // namespace game
