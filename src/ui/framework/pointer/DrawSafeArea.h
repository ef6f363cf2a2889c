#pragma once

#include "engine/scene/Component.h"
#include "engine/system/Device.h"

namespace game {

/// Keeps the left and right edges of its stretched rectangle clear of the display's cutout. The
/// scripts' query "CheckSafeArea" has the last word. It asks only after a change of the
/// orientation, the screen or its own size.
class DrawSafeArea final : public engine::Component {
public:
    void UpdateSafeAreaRange();

    void OnCreated() override { orientation_ = engine::Device::Turned(); }
    void OnFrame() override;
    void OnLateFrame() override;

private:
    template <class T>
    void Watch(const char* name, T& seen, T now);

    engine::Orientation orientation_ = engine::Orientation::Unknown;
    int screenWidth_ = -1;
    int screenHeight_ = -1;
    unsigned sizeVersion_ = 0;  // of the rectangle, after the last update
    bool isDirty_ = true;
};

}  // namespace game
