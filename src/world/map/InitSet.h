#pragma once

#include <cstdint>
#include <string>

namespace game {

class InitSet {
public:
    /// Scripts record a connection between two maps; see `GameMapManager::mMiniMapConn`.
    static void setMapPortal(std::int32_t staticId, std::int32_t mapId, std::int32_t desMapId,
                             std::int32_t fromX, std::int32_t fromY, std::int32_t desX,
                             std::int32_t desY, const std::string& desMapName, std::int32_t tag);
};

}  // namespace game
