#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/anim/Curve.h"
#include "engine/base/Math.h"
#include "engine/scene/Component.h"

namespace game {

/// Moves its object to and fro along one direction, by a curve.
class Shake final : public engine::Component {
public:
    void OnFixedStep() override;

    // For each key of the curve; nothing when it has none.
    std::optional<std::vector<engine::Vector3>> GetKeyFrmes() const;
    std::optional<std::vector<float>> GetTimes() const;
    std::string GetName() const { return name; }
    engine::Vector3 GetDir() const { return directionStrength; }

    std::string name;
    float startTime = 1;  // seconds before it moves
    engine::Vector3 directionStrength{0, 1, 0};
    float Speed = 1;
    engine::Curve curve{
        {{0, 0}, {0.13f, 0.4f}, {0.33f, -0.33f}, {0.5f, 0.17f}, {0.71f, -0.12f}, {1, 0}}};

private:
    float age_ = 0;              // in game seconds
    engine::Vector3 offset_{0};  // of the last step
};

}  // namespace game
