#pragma once

#include "engine/scene/SceneObject.h"

namespace game {

/// Keeps its object's local x inside a range.
class LimitMoveRangePosition final : public engine::Component {
public:
    /// Adds it where it is missing.
    static LimitMoveRangePosition& Get(engine::SceneObject& obj) {
        return obj.GetOrAdd<LimitMoveRangePosition>();
    }

    bool limitX = false;
    float minX = 0, maxX = 0;

    void SetDataX(bool b, float min, float max) {
        limitX = b;
        minX = min;
        maxX = max;
    }

    void OnFrame() override {
        if (!limitX) return;
        engine::Vector3 position = GetTransform().LocalPosition();
        position.x = position.x > maxX ? maxX : position.x < minX ? minX : position.x;
        GetTransform().SetLocalPosition(position);
    }
};

}  // namespace game
