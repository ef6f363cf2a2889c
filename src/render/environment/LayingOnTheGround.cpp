#include "render/environment/LayingOnTheGround.h"

#include "core/util/Debuger.h"
#include "world/map/GameMapManager.h"

namespace game {

engine::Transform* LayingOnTheGround::GetTopParent(engine::Transform* node) const {
    while (node != nullptr && node->Parent() != &GetTransform()) node = node->Parent();
    if (node == nullptr) Debuger::LogError("没有父对象！");
    return node;
}

void LayingOnTheGround::OnStarted() {
    for (const auto& target : m_Targets) {
        if (const engine::Transform* parent = GetTopParent(target.get())) {
            pieces_.push_back({target, parent, parent->Position() - target->Position()});
        }
    }
}

void LayingOnTheGround::OnFrame() {
    const GameMapManager* map = GameMapManager::Instance();
    if (map == nullptr) return;
    for (const Piece& piece : pieces_) {
        if (!piece.target || !piece.parent) continue;
        engine::Vector3 onGround = piece.target->Position();
        onGround.y = map->SampleHeightInterpolation(onGround.x, onGround.z);
        piece.parent->SetPosition(onGround + piece.delta);
    }
}

}  // namespace game
