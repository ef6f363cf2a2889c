#include "session/ScreenOrientationListener.h"

#include "core/events/EventConnLua.h"
#include "core/events/EventNameDefine.h"
#include "core/frame/Updater.h"
#include "data/settings/SystemSetting.h"

namespace game {

using engine::Orientation;

namespace {

constexpr const char* kName = "ScreenOrientationListener";

}  // namespace

void ScreenOrientationListener::OnCreated() {
    if (SystemSetting::GetInt(SettingFlagType::IsHairScreen, /*related_player=*/false) != 1) return;
    curScreenOrientation_ = Orientation::LandscapeLeft;
    Updater::Instance().AddUpdate(kName,
                                  engine::Action::To<&ScreenOrientationListener::Watch>(this));
}

void ScreenOrientationListener::OnDestroyed() {
    Updater::Instance().RemoveUpdate(kName,
                                     engine::Action::To<&ScreenOrientationListener::Watch>(this));
}

void ScreenOrientationListener::Watch() {
    const Orientation now = DeviceOri();
    if (now == curScreenOrientation_) return;
    if (now != Orientation::LandscapeLeft && now != Orientation::LandscapeRight) return;
    curScreenOrientation_ = now;
    EventConnLua::Instance().SendEvent(EventNameDefine::EVENT_SCREEN_ORIENTATION_CHANGE);
}

}  // namespace game
