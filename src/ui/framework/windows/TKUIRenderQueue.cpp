#include "ui/framework/windows/TKUIRenderQueue.h"

#include "engine/draw/Renderer.h"
#include "engine/draw/assets/Material.h"
#include "engine/scene/SceneObject.h"

namespace game {

void TKUIRenderQueue::SetRenderQueue() {
    for (const auto& renderer : Owner().AllInChildren<engine::Renderer>(true)) {
        if (engine::Material* material = renderer->OwnMaterial()) material->SetQueue(renderQueue);
    }
    if (runOnlyOnce) SetEnabled(false);
}

}  // namespace game
