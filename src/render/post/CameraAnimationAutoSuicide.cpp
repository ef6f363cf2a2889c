#include "render/post/CameraAnimationAutoSuicide.h"

#include "control/player/PlayerActionTrigger.h"
#include "engine/scene/SceneObject.h"

namespace game {

void CameraAnimationAutoSuicide::Suicide() {
    if (auto* receiver = Owner().Get<PlayerActionTrigger>()) engine::Destroy(receiver);
}

}  // namespace game
