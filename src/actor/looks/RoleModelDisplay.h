#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/base/Delegate.h"
#include "engine/base/Math.h"

namespace engine {
class RawImage;
class SceneObject;
class Transform;
}  // namespace engine

namespace game {

struct PlayerInfo;

namespace VeltExtend {

using ObjectCallback = engine::Delegate<void(engine::SceneObject*)>;

/// Shows a character in a raw image; `player` null is the local player. The display, a
/// `CharacterExhibition` with a camera, stands below `root`, which no other camera should see. A
/// later call for the same child of `root` only changes the figure.
///
/// `actionClick` gets the object of `root` at a tap; with `bRotate` a drag turns the figure
/// instead. `onComp` gets the display, or null when there is none.
void Ex_ShowRoleModel(engine::Transform& root, engine::RawImage* rawimage,
                      const std::shared_ptr<PlayerInfo>& player, engine::Vector3 vecCameraPos,
                      bool bRotate, const ObjectCallback& actionClick,
                      const std::optional<std::string>& strName, const ObjectCallback& onComp);

}  // namespace VeltExtend

}  // namespace game
