#pragma once

#include <cstdint>

#include "engine/scene/Component.h"

namespace game {

/// A portal. When the local player comes within a unit of it, it asks the server for the passage or
/// opens the world map: once, until he has left it again.
class PortalPointTrigger final : public engine::Component {
public:
    void OnCreated() override;
    void OnFrame() override;
    void OnDestroyed() override;

    /// Its index among the map's portals.
    std::int32_t CurPortalId() const;
    void PlayEffect();
    /// Arms it again.
    void HandlePortalPointTrigger() { canEnterMap = true; }

    bool canEnterMap = true;
    float CheckDis = 0;       // for scripts; the radius is fixed
    bool isMapPoint = false;  // it opens the world map
};

}  // namespace game
