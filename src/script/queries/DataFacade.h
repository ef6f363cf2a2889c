#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Math.h"

namespace game {

/// The data queries that are asked most, as plain functions.
class DataFacade {
public:
    /// Empty when the item has none.
    static std::string GetItemModelPath(std::int32_t sid, bool isUI);
    static std::string GetMapName(std::int32_t mapid);
    static engine::Vector2 GetMapSize(std::int32_t mapid, float zoom_rate);
};

}  // namespace game
