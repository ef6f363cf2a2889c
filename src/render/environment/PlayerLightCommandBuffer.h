#pragma once

#include "engine/draw/Camera.h"
#include "engine/post/CommandBuffer.h"
#include "engine/post/ImageEffect.h"

namespace game {

/// Owns the command buffer that carries the characters' light, and runs it before its camera draws.
class PlayerLightCommandBuffer : public engine::Component, public engine::PreRenderHook {
public:
    engine::Handle<engine::Camera> worldCamera;
    engine::Handle<engine::CommandBuffer> commandBuffer;

    /// Detaches and destroys the buffer.
    void Cleanup();

    void OnEnabled() override;
    void OnDisabled() override { Cleanup(); }
    void OnPreRender(engine::Camera& camera) override;
};

}  // namespace game
