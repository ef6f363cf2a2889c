#pragma once

#include "engine/scene/SceneObject.h"

namespace game {

/// Pulses its object between two scales.
class BreatheScale final : public engine::Component {
public:
    /// Adds it where it is missing; null for no object.
    static BreatheScale* Get(engine::SceneObject* go);

    float min = 1, max = 1;
    float cycleTime = 1;  // seconds for one rise, or one fall

    void SetData(float smallest, float largest, float seconds);
    /// Starts again at scale 1, growing.
    void Show();

    void OnFrame() override;

private:
    float scale_ = 1;
    bool isGrowing_ = true;
};

}  // namespace game
