#include "render/environment/PlayerLightCommandBuffer.h"

#include "engine/scene/SceneObject.h"

namespace game {

using engine::Camera;
using engine::CameraEvent;
using engine::CommandBuffer;

void PlayerLightCommandBuffer::OnEnabled() {
    if (!worldCamera) worldCamera = Owner().Get<Camera>();
    if (!worldCamera) worldCamera = Camera::Main();
    if (commandBuffer) return;
    commandBuffer = &engine::Asset::Make<CommandBuffer>("PlayerLight");
    if (worldCamera) worldCamera->AddCommandBuffer(CameraEvent::AfterSkybox, *commandBuffer);
}

void PlayerLightCommandBuffer::OnPreRender(Camera&) {
    if (worldCamera && commandBuffer) commandBuffer->Execute();
}

void PlayerLightCommandBuffer::Cleanup() {
    CommandBuffer* buffer = commandBuffer.get();
    if (buffer == nullptr) return;
    if (worldCamera) worldCamera->RemoveCommandBuffer(CameraEvent::AfterSkybox, *buffer);
    engine::DestroyNow(buffer);
}

}  // namespace game
