#include "world/map/ClientAndServerCoordinateConverter.h"

#include "world/map/GameMapManager.h"

namespace game {

namespace {

using Converter = ClientAndServerCoordinateConverter;

constexpr float kCellSize = GameMapManager::fBlockSize;
constexpr float kFallbackHeight = 125;

engine::Vector2 LogicOffset() {
    const GameMapManager* map = GameMapManager::Instance();
    return map != nullptr ? engine::Vector2(map->mLogicSubX, map->mLogicSubY) : engine::Vector2(0);
}

float HeightOf(engine::Vector2 cell) {
    const GameMapManager* map = GameMapManager::Instance();
    return map != nullptr ? map->SampleHeightbyGrid(engine::ToInt(cell.x), engine::ToInt(cell.y))
                          : 0;
}

}  // namespace

engine::Vector2 Converter::ClientToServer(engine::Vector3 input) {
    const engine::Vector2 offset = LogicOffset();
    return {input.x / kCellSize - offset.x, offset.y - input.z / kCellSize};
}

engine::Vector3 Converter::ServerToClient(engine::Vector2 input, bool& isCollide) {
    const engine::Vector2 offset = LogicOffset();
    const float height = HeightOf(input);
    isCollide = height > 0;
    return {(input.x + offset.x) * kCellSize, isCollide ? height : kFallbackHeight,
            (offset.y - input.y) * kCellSize};
}

engine::Vector3 Converter::ServerToClient(engine::Vector2 input) {
    bool isCollide = false;
    return ServerToClient(input, isCollide);
}

engine::Vector3 Converter::UpdateHeight(engine::Vector3 pos) {
    return {pos.x, HeightOf(ClientToServer(pos)), pos.z};
}

}  // namespace game
