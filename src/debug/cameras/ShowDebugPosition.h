#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

namespace game {

/// Marks positions with tall red lines, so that they can be found from afar.
class ShowDebugPosition final : public engine::Component {
public:
    void Add(engine::Vector3 pos);
    void Clear();

    std::vector<engine::Handle<engine::SceneObject>> m_vLineRenderers;  // children of its object
};

}  // namespace game
