#pragma once

#include <vector>

#include "engine/scene/Transform.h"

namespace game {

/// Keeps chosen points of the pieces below its object on the ground, by moving the child that each
/// belongs to.
class LayingOnTheGround final : public engine::Component {
public:
    /// Returns the child of this object that is `node` or lies above it. Null, with an error, for a
    /// node that is elsewhere.
    engine::Transform* GetTopParent(engine::Transform* node) const;

    void OnStarted() override;
    void OnFrame() override;

    std::vector<engine::Handle<engine::Transform>> m_Targets;

private:
    struct Piece {
        engine::Handle<engine::Transform> target;
        engine::Handle<engine::Transform> parent;
        engine::Vector3 delta;  // from the target to the parent, at the start
    };

    std::vector<Piece> pieces_;
};

}  // namespace game
