#pragma once

#include <cstdint>

#include "engine/base/Delegate.h"

namespace engine {
class Camera;
class SceneObject;
}  // namespace engine

namespace game {

/// What the scripts' layer needs of those above. `app` fills it before the first frame; an empty
/// door gives 0, false or null.
struct ScriptDoors {
    /// The scene that the player is in.
    static inline engine::Delegate<int()> sceneId;
    /// A number that the server keeps of the local player, by its function id.
    static inline engine::Delegate<std::int64_t(std::int16_t funcId)> playerProperty;
    /// The scene object of a window, by the window's id; null until the window was first shown.
    static inline engine::Delegate<engine::SceneObject*(int windowId)> window;
    static inline engine::Delegate<bool(int windowId)> isWindowShown;
    /// The one that shows the world.
    static inline engine::Delegate<engine::Camera*()> mainCamera;
    /// `GameMain::fUIScale`
    static inline engine::Delegate<float()> uiScale;
};

}  // namespace game
