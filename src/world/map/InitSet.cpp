#include "world/map/InitSet.h"

#include "world/map/GameMapManager.h"

namespace game {

void InitSet::setMapPortal(std::int32_t staticId, std::int32_t mapId, std::int32_t desMapId,
                           std::int32_t fromX, std::int32_t fromY, std::int32_t desX,
                           std::int32_t desY, const std::string& desMapName, std::int32_t tag) {
    GameMapManager* map = GameMapManager::Instance();
    if (map == nullptr) return;
    map->mMiniMapConn[mapId].push_back({.mStaticID = staticId,
                                        .mMapID = mapId,
                                        .mFromX = fromX,
                                        .mFromY = fromY,
                                        .mDesMapID = desMapId,
                                        .mDesMapName = desMapName,
                                        .mDesX = desX,
                                        .mDesY = desY,
                                        .tag = tag});
}

}  // namespace game
