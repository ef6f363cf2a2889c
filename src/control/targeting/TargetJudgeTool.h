#pragma once

#include <optional>

#include "core/frame/Singleton.h"
#include "engine/base/Math.h"

namespace engine {
class SceneObject;
struct Touch;
}  // namespace engine

namespace game {

class Ghost;
class GhostBase;

/// Turns a tap on the world into the choice of an actor near that point, or into a walk to it.
class TargetJudgeTool : public Singleton<TargetJudgeTool> {
public:
    /// Presses an actor within the click range: an NPC if there is one, else the nearest of all
    /// kinds. Returns whether there was one.
    bool OnPressSceneGetGhost(engine::Vector3 point);
    /// Walks the player to the point once its attack has ended. Returns false when the player may
    /// not move or the joystick is held.
    bool ClickPointFollowPath(engine::Vector3 point);
    /// A second press on the current target starts attacking it.
    void PressTarget(GhostBase* actor);
    void PressTargetByGhost(Ghost* actor);

    /// The actor that a tap at the point picks; null when there is none.
    Ghost* FindTapped(engine::Vector3 point);
    /// False for the local player, whoever lies there dead, and those that ignore clicks.
    bool CanBeTapped(Ghost& ghost) const;
    bool CanAttack(const engine::SceneObject* object) const;
    bool IsCheckSelect(const engine::SceneObject* object) const;
    float CheckDistance(engine::Vector3 from, engine::Vector3 to) const;
    /// Whether the first touch is over the user interface.
    bool CheckClickUI() const;
    /// Whether a finger that comes down in this frame presses the user interface.
    bool IsOnUI(const engine::Touch& touch) const;
    Ghost* player() const;

private:
    friend class Singleton<TargetJudgeTool>;
    TargetJudgeTool() = default;

    std::optional<float> clickRange_;  // world units; read from the scripts when first needed
};

}  // namespace game
