#pragma once

#include "engine/scene/Component.h"
#include "engine/system/Device.h"

namespace game {

/// Tells the scripts when a device with a notch is turned from one landscape side to the other.
/// Without a notch it does nothing. It comes with templates.
class ScreenOrientationListener : public engine::Component {
public:
    int CurOri() const { return static_cast<int>(curScreenOrientation_); }
    static engine::Orientation DeviceOri() { return engine::Device::Turned(); }

    void OnCreated() override;
    void OnDestroyed() override;

private:
    void Watch();

    engine::Orientation curScreenOrientation_ = engine::Orientation::Unknown;
};

}  // namespace game
