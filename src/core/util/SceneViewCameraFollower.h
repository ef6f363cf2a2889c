#pragma once

#include "engine/scene/Component.h"

namespace game {

/// An editor's aid that templates may still carry. It does nothing in the client.
class SceneViewCameraFollower final : public engine::Component {};

}  // namespace game
