#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "script/queries/UIDataParsingBase.h"

namespace game {

/// A place for hunting.
struct GuajiInfo {
    std::string Name;
    std::string reward1, reward2, rewardExp;
    std::int32_t dir = 0;
    std::int32_t def = 0;
    std::int32_t minLv = 0;
    std::int32_t maxLv = 0;
    std::vector<engine::Vector2> Pos;
    std::int32_t monsterid = 0;
};

/// A scene on the map of the world.
struct WorldMapDataInfo {
    std::int32_t mapId = 0;
    std::string mapName, mapImage;
    float posx = 0, posy = 0;
    std::int32_t sortIdx = 0;
    bool isFake = false;  // only shown, and needs no level
    std::int32_t questId = 0;
    float playerX = 0, playerY = 0;
    std::int32_t sqId = 0;  // the artifact that it takes; no query gives one
    std::string sqName;
    float touch_width = 0, touch_heigth = 0;
    float touch_posx = 0, touch_posy = 0;
    float bgImg_posx = 0, bgImg_posy = 0;
    std::string img_lock, img_open;
    std::int32_t needLvl = 0;
};

/// Gathers what the map shows.
class MapWindowFunc : public UIDataParsingBase {
public:
    using Spots = std::vector<GuajiInfo>;
    using World = std::map<std::int32_t, WorldMapDataInfo>;

    /// For "GetMonsterData" and the scene's id one element, the boxed `Spots` of the scene that the
    /// player is in; for "GetWorldMapData" the boxed `World`. Null for any other request.
    engine::Args GetData() override;

    static const Spots& SpotsOf(const engine::Value& boxed);
    static const World& WorldOf(const engine::Value& boxed);

private:
    engine::Args GetMonsterData();
    engine::Args GetWorldMapData();
};

}  // namespace game
