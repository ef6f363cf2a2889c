#include "render/post/CameraAnimationAutoSuicide.h"

#include "engine/scene/SceneObject.h"

namespace game {

void CameraAnimationAutoSuicide::Suicide() {
    // TODO(actors): find the PlayerActionTrigger by its type
    if (engine::Component* receiver = Owner().Get("PlayerActionTrigger")) engine::Destroy(receiver);
}

}  // namespace game
