#pragma once

#include "engine/scene/Transform.h"

namespace game {

/// The scale to which a widget returns after a press: that of its start, until a script or a clip
/// has given it another one, as to a button that pops in.
class RestScale {
public:
    void Begin(const engine::Transform& widget) { value_ = widget.LocalScale(); }
    void OnFrame(const engine::Transform& widget);
    /// At a press, whose animation changes the scale by the share `pressed`. Returns false while
    /// the widget pops in or out, which the press must not disturb.
    bool Find(const engine::Transform& widget, float pressed);
    const engine::Vector3& Value() const { return value_; }

private:
    engine::Vector3 value_{1};
    engine::Vector3 last_{1};  // in the last frame
    bool wasStill_ = false;    // in that frame
};

}  // namespace game
