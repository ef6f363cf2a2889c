#pragma once

#include "engine/scene/Component.h"

namespace game {

/// On a trigger below a map, which comes with its hit layer: puts actors that fell through the
/// floor back on it.
class MapBottomCoverMgr final : public engine::Component {
public:
    void OnTriggerEnter(engine::Collider& other) override;
};

}  // namespace game
