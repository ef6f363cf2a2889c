#pragma once

#include "engine/base/Time.h"
#include "engine/scene/SceneObject.h"

namespace game {

/// Deactivates its object a while after each activation.
class ActiveForTime final : public engine::Component {
public:
    float time = 0.1f;  // seconds

    void OnEnabled() override { shownAt_ = engine::Time::Game(); }
    void OnStarted() override { OnEnabled(); }
    void OnFrame() override {
        if (engine::Time::Game() - shownAt_ > time) Owner().SetActive(false);
    }

private:
    float shownAt_ = 0;
};

}  // namespace game
