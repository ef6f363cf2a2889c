#pragma once

#include "engine/scene/Component.h"
#include "session/DebugTools.h"

namespace game {

/// A component that steers the game camera. While it is enabled, the camera does not follow the
/// player.
class DebugCamera : public engine::Component {
public:
    void OnEnabled() override { ++DebugTools::cameraHolders; }
    void OnDisabled() override { --DebugTools::cameraHolders; }
};

}  // namespace game
