#pragma once

#include "engine/base/Value.h"
#include "engine/scene/SceneObject.h"

namespace game {

/// Lets the scripts put a figure into a window.
class UIShowModel {
public:
    /// `param` may say "update", "scale", "pos", "controlObj", "layer" and "rotate", in this order.
    /// Null when the scripts make none.
    static engine::SceneObject* CreateModel(engine::Transform* tranParent, int modelid,
                                            const engine::Args& param);
};

}  // namespace game
