#include "render/environment/EffectRainBox.h"

#include "engine/base/Time.h"
#include "engine/scene/SceneObject.h"
#include "render/environment/EffectRainManager.h"

namespace game {

void EffectRainBox::OnStarted() {
    auto* manager = Owner().GetInParents<EffectRainManager>();
    TakeMesh(manager);
    if (manager == nullptr) return;
    minY_ = manager->minYPosition;
    areaHeight_ = manager->areaHeight;
    fallingSpeed_ = manager->fallingSpeed;
}

void EffectRainBox::OnFrame() {
    engine::Vector3 position = GetTransform().Position();
    position.y -= engine::Time::Frame() * fallingSpeed_;
    if (minY_ > position.y + areaHeight_) position.y += 2 * areaHeight_;
    GetTransform().SetPosition(position);
}

}  // namespace game
