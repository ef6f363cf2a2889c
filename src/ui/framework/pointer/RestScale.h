#pragma once

#include "engine/scene/Transform.h"

namespace game {

/// The scale to which a widget returns after a press: the one at which it last stood still when it
/// was pressed. A script or a clip may change it, as that of a button that pops in.
class RestScale {
public:
    /// Once in each frame.
    void Watch(const engine::Transform& widget);
    /// At a press, whose animation changes the scale by the share `pressed`. Returns false while
    /// the widget pops in or out, which the press must not disturb.
    bool Find(const engine::Transform& widget, float pressed);
    const engine::Vector3& Value() const { return value_; }

private:
    engine::Vector3 value_{1};  // also of one that pops in before it has ever stood still
    bool isKnown_ = false;      // since the first press
    engine::Vector3 last_{1};   // in the last frame
    bool wasStill_ = false;     // in that frame
    int stillFrames_ = 0;
};

}  // namespace game
