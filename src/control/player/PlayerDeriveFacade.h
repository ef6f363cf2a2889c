#pragma once

#include <cstdint>

#include "engine/base/Math.h"
#include "engine/scene/Routine.h"

namespace engine {
class SceneObject;
}  // namespace engine

namespace game {

class Ghost;

/// The static entry to the local player. Without one an operation does nothing, and returns null,
/// false or zero.
class PlayerDeriveFacade {
public:
    static Ghost* GetPlayerGhost();
    static engine::SceneObject* GetGhostGameObject();
    static bool GetGhostExistState();
    /// With `ignoney` on the ground plane.
    static float DistanceWithPos(engine::Vector3 pos, bool ignoney);
    static float GetHeight(bool useHeight);
    static bool OnRide();

    // ---- movement; `dir` is a step of 10 degrees, or -1 for the last one reported ----

    static void MovePlayerByNet(std::int16_t x, std::int16_t z, std::int16_t dir);
    // These two wait for the teleport moment of the player's skill, at most half a second.
    static engine::Routine AsyncMovePlayerByNet(std::int16_t x, std::int16_t z, std::int16_t dir);
    static engine::Routine AcyncWarriorDash(std::int16_t x, std::int16_t z, std::int16_t dir,
                                            float duration);
    static void SetPlayerMoveSpeed(std::int64_t speed);
    /// The server position of the last stop or placement.
    static engine::Vector2 GetOldPosition();
    static void ResetCameraDistance(float fCameraDis, float fCameraH, engine::Vector3 vCameraAngle);

    // ---- orders; see `PlayerOrders` ----

    static void BeginOrder();
    static unsigned LatestOrder();

    // ---- fights ----

    static void SetTarget(engine::SceneObject* tar);
    /// What the target panel shows. No event is sent.
    static void SetCacheTarget(engine::SceneObject* go);
    static void ClearAttackState(bool clearTarget, bool clearPath);
    static bool IsFixedAttackSpeedRatio(int skillSid);
    static float GetAttackSpeedRatio();
    static void SetPKModeChangeState(bool state);
    /// The zero vector revives the player where it lies.
    static void Revive(engine::Vector3 pos);

    // ---- looks ----

    /// Nothing while the player is transformed.
    static void ChangeBody();
    static void ChangeMaterial(engine::SceneObject* obj, int val);
    static void HideMyselfBeforeTransitioningScene();
    // These two wait until the HUD is shown.
    static void PlayEnterSceneEffectOnMyself();
    static void PlayEnterInstanceEffectOnMyself();
};

}  // namespace game
