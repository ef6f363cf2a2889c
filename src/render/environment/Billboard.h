#pragma once

#include "engine/draw/Camera.h"
#include "engine/scene/Transform.h"

namespace game {

/// Keeps its object turned as a camera is, so that a flat thing faces it.
class Billboard final : public engine::Component {
public:
    void OnFrame() override {
        if (!m_camera) m_camera = engine::Camera::Main();
        if (m_camera) GetTransform().SetRotation(m_camera->GetTransform().Rotation());
    }

    /// The main camera, unless one is given.
    engine::Handle<engine::Camera> m_camera;
};

}  // namespace game
