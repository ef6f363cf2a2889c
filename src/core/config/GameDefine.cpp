/*
 * Switches the grey look of an object and its children by setting a material property.
 */
#include "core/config/GameDefine.h"

#include "engine/draw/Renderer.h"
#include "engine/scene/SceneObject.h"

namespace game {

void GameDefine::SetTargetGrey(engine::SceneObject* obj, bool isGrey) {
    if (obj == nullptr) return;
    for (const auto& renderer : obj->AllInChildren<engine::Renderer>(true)) {
        for (const auto& material : renderer->OwnMaterials()) {
            // Materials without "_IsGrey" keep their look, and empty material slots are passed
            // over.
            if (material && material->Has("_IsGrey")) material->SetFloat("_IsGrey", isGrey ? 1 : 0);
        }
    }
}

}  // namespace game
