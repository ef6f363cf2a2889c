#include "actor/looks/WadingRipples.h"

#include <utility>

#include "actor/Ghost.h"
#include "engine/scene/SceneObject.h"
#include "world/scene/GameScene.h"

namespace game {

namespace {

constexpr int kMovingTicks = 4;
constexpr int kStandingTicks = 50;

bool IsSeen(const Ghost& ghost) {
    return ghost.CheckGhostVisibleState() && ghost.GetGhostShowState(GhostShowType::Model);
}

}  // namespace

void WadingRipples::OnFrame() {
    const engine::Vector3 position = GetTransform().Position();
    const bool hasMoved = std::exchange(last_, position) != position;
    if (++tick_ % (hasMoved ? kMovingTicks : kStandingTicks) != 0) return;
    GameScene* scene = GameScene::mainScene.get();
    const auto* ghost = Owner().Get<Ghost>();
    if (scene != nullptr && ghost != nullptr && IsSeen(*ghost)) scene->LeaveRipple(position);
}

}  // namespace game
