/*
 * Parents the model without keeping its world pose, then resets local position and rotation, so no
 * earlier offset remains; scale is not set.
 */
#include "actor/AttachModel.h"

#include "engine/scene/SceneObject.h"

namespace game {

void AttachModel(const engine::SceneObject& model, engine::Transform& actor) {
    engine::Transform& transform = model.GetTransform();
    transform.SetParent(&actor, /*keepWorld=*/false);
    transform.SetLocalPosition(engine::Vector3(0));
    transform.SetLocalRotation(engine::kNoRotation);
    transform.SetSiblingIndex(0);
}

}  // namespace game
