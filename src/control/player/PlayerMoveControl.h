#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "actor/Ghost.h"
#include "actor/anim/BuffClip.h"
#include "control/player/PlayerOrders.h"
#include "core/events/DataPacket.h"
#include "core/events/EventContainerOld.h"

namespace engine {
class StateMachine;
struct Touch;
}  // namespace engine

namespace game {

/// The actor of the local player. It reads taps, holds the targets and the attack queue, and places
/// the follow camera. Its name, level, attributes and genes live in `PlayerInfoMgr`.
///
/// `GhostMgr` creates it at the first entry into a scene and keeps it through changes of scene. It
/// has no movement, combat or animation component until its model is loaded.
class PlayerMoveControl final : public Ghost {
public:
    static constexpr std::size_t SaveSkillIdxMaxLength = 1;

    PlayerMoveControl();

    // ---- life cycle, data and camera (PlayerMoveControl.cpp) ----

    void InitPlayer();
    void OnModelLoaded();
    void InitComp();
    void OnStarted() override;
    void OnUpdate() override;
    void OnUpdate(float deltaTime) override;
    void OnGhostDestroy() override;
    void UpdateCamera() override;
    /// Puts the camera behind the player, also during a cutscene.
    void PlaceCamera();
    void playAction(GhostActionType type) override;

    void MovementReaction(MovementType movetype) override;
    void CombatReaction(CombatState combatType, bool state) override;
    void RiderShowReaction(engine::SceneObject* horse) override;
    void GhostManualOperReaction(ManualOperType type) override;

    GhostComp* m_HeadTitleContainer() const override;
    float MoveSpeed() const override;
    engine::SceneObject* mModelPrefab() const override;
    int Level() const override;
    std::string Name() const override;
    std::string ShowName() override { return Name(); }
    // The server sets these two; calling them is an error.
    void SetLevel(int level) override;
    void SetName(const std::string& name) override;

    std::int64_t GetEntityProp(int id) const override;
    void SetEntityProp(int id, std::int64_t data) override;
    std::string GetEntityStringProp(int type) const override;
    void SetEntityStringProp(int id, const std::string& data) override;
    bool HasGene(int gid) const override;
    void AddGene(int gid, std::int64_t duration) override;
    void AddGeneData(int gid, int x, int y, int z) override;
    void RemoveGene(int gid) override;
    void RemoveGeneData(int gid) override;
    engine::Vector3 GetGeneData(int gid) const override;

    int Eid() const;
    float GetRadius() const { return m_fRadius; }
    GhostActionType getActionType() const { return ActionType; }
    bool isDie() const { return ActionType == GhostActionType::Die; }
    /// Talks to a person or picks a plant.
    bool IsBusyWithNpc() const;

    MovementType GetMovementType() const override;
    bool HasPathPoint() const;
    std::vector<engine::Vector3> GetPathPoint() const;
    bool CurInMoving() const;
    engine::Vector2 GetOldPosition() const;
    using Ghost::LookAtTarget;
    void LookAtTarget(engine::Vector3 pos) override;
    void moveVel(engine::Vector3 vVel);
    void ClearFollowPath();
    void SetPlayerMoveSpeed(std::int64_t speed);
    void movePlayerByNet(std::int16_t x, std::int16_t z, std::int16_t dir);
    // These two wait for the teleport moment of the running skill, at most half a second. They do
    // nothing when the server has given another place meanwhile.
    engine::Routine AsyncMovePlayerByNet(int x, int z, int dir);
    engine::Routine AsyncWarriorDash(int x, int z, int dir, float duration, engine::Action onComp);

    void SendOnHorseReq();
    void Shake(const std::string& param, float speed);
    engine::Vector3 Beyond(const engine::Transform& transform, float distance) const;

    // ---- taps and targets (PlayerMoveControl.Targets.cpp) ----

    /// Reads this frame's taps. Each finger can tap, whatever the others do.
    void ClickTarget();
    /// Picks an actor at a pixel of the screen or, without `selGhost`, walks there. Returns whether
    /// it did.
    bool OnPressScreen(bool selGhost, engine::Vector2 pixel);
    /// The finger does something else; its release is no tap.
    void ForgetPress(int finger);
    /// Walks to the NPC, and opens its panel as soon as that is allowed.
    void ClickNpc(Ghost* gp);
    /// Nothing while the player is dead.
    void setTarget(engine::SceneObject* t);
    void setShowTarget(engine::SceneObject* t);
    void UpdateAttackTargetIndicator();

    Ghost* m_Target() const override;
    engine::SceneObject* mTarget() const { return m_target.get(); }
    /// Stores the target and reports the change; `setTarget` has the rules.
    void set_mTarget(engine::SceneObject* target);
    engine::SceneObject* getTarget() const { return m_target.get(); }
    engine::SceneObject* getCacheTarget() const { return mCacheTarget.get(); }
    engine::SceneObject* getTargetBackup() const { return mTargetBackup.get(); }
    bool IsNemesisConfirmed() const;
    void SetIsNemesisConfirmed(bool state);

    // ---- attacks (PlayerMoveControl.Attacks.cpp) ----

    /// Queues a skill-bar position, 0 or less for the default skill, and casts it if it can.
    /// Returns whether the player is alive.
    bool Attack(int skillPos, bool clear_skills, bool force_attack) override;
    void AddAttackSkill(int skillPos);
    void ExecuteAttack(bool force);
    void ExecuteWithSkill(int skillpos, bool isForce);
    int GetDefaultSkill(int skill);
    int GetAutoAttackSkillPos();
    bool CheckAttackPreConditon(bool force);
    bool CanAttack(bool force);
    /// Returns true when no ban of the server covers that position.
    bool CheckBehaviorForbid(int skillPos);
    void ClearAttackSkills() override;
    using Ghost::ClearAttackState;
    void ClearAttackState(bool clearTarget, bool clearPath);
    void CancelAttack();
    void OnAttackCmd(const DataPacket::Pointer& param);
    static bool IsFixedAttackSpeedRatio(int skillid);
    /// Seconds left, which the combat component counts down.
    float m_fSkillProtectTime() const;
    void SetSkillProtectTime(float seconds);
    int GetCurSkillID() const { return static_cast<int>(m_iCurSkillID); }
    int CurUseSkillId() const { return GetCurSkillID(); }

    // ---- death, revival and looks (PlayerMoveControl.Life.cpp) ----

    void OnGhostAccurateHitShow(int type, float damage, int src, int skillId) override;
    void GhostActionReaction(GhostActionType action) override;
    void OnGhostRelive() override;
    /// On the ground below `pos`; the zero vector revives the player where it lies.
    void Revive(engine::Vector3 pos);
    void OnPlayerDied();
    /// Ends attacks, buff effects and summons.
    void ClearAllStates();
    /// The same without the buff effects.
    void ClearFightStates();
    /// A buff starts or ends a clip of its own.
    void StateChangeToOther(bool isEnter, const std::string& clipName);
    void InterruptAction(const std::string& actionName, bool useAttackSpeedRatio);
    /// Lets a new body or form do what the one before it did.
    void Animate(engine::SceneObject& model);

    void OnEquipWing(std::int64_t);
    void OnRemoveWing(std::int64_t);
    /// Rebuilds the body from the player's equipment.
    void changeBody();
    void ChangeMaterial(engine::SceneObject* go, int val);
    void HideMyselfBeforeTransitioningScene();
    /// Once the HUD is shown, plays the effect for a scene (0) or an instance (1).
    void PrepareShowEnterEffect(int type);
    engine::Routine ReadyShowEnterEffect(int type);
    void PlayEnterSceneEffectOnMyself();
    void PlayEnterInstanceEffectOnMyself();
    void LevelUp(const DataPacket::Pointer&);
    /// Creates the head title, unless there is one.
    void setHead();

    PlayerOrders orders{*this};

    // The follow camera, behind a point above the player. All-zero angles leave its rotation alone.
    float cameraDistance;
    float cameraHeight;
    engine::Vector3 cameraAngle;

    float m_fRadius = 1;
    float m_fHeight = 1;
    /// Played at the player's death.
    int SoundID = 0;
    bool PKModeIsChange = false;
    bool m_bIsWingEquipped = false;
    engine::Handle<engine::StateMachine> animator;
    /// The model that stands in for the body during a transformation.
    engine::Handle<engine::SceneObject> m_TransformModel;

    /// The attack target; written through `set_mTarget`.
    engine::Handle<engine::SceneObject> m_target;
    /// What the target panel shows.
    engine::Handle<engine::SceneObject> mCacheTarget;
    engine::Handle<engine::SceneObject> mTargetBackup;
    /// The ring under the attack target.
    engine::Handle<engine::SceneObject> m_AttackTargetIndicator;
    engine::Vector3 m_AttackTargetPos{0};

    /// Skill-bar positions that wait to be cast.
    std::vector<int> saveSkillIdx;
    int curUseSkillPos = 0;
    std::int64_t m_iCurSkillID = 0;
    /// The steps of the base attack's combo.
    int m_iTurboAttackMaxLimit = 3;
    EffectObjects m_ComboAttackEffect;
    float m_fAttackSpeedRatio = 1;
    /// How far ahead of the player a projectile starts.
    float m_fFlyingObjOffset = 1;

    // For scripts; the client only counts them down or clears them.
    bool m_bIsAttacking = false;
    bool m_bIsAttackDash = false;
    bool m_bIsAttackMoveAllowed = false;
    float m_fAttackDashTimer = 0;
    float m_fAttackDashCDTimer = 0;
    float m_fAttackDashDistance = 0;
    float m_fSingTimer = 0;
    float m_fAutoAttackRange = 45;
    float m_fAutoAttackPower = 1;

    /// Seconds of standing idle in a dungeon, and those after which auto battle starts.
    float m_fDuplicateSceneAutoAttackTime = 0;
    float m_fDuplicateSceneAutoAttackTotalTime = 30;

private:
    /// A finger that came down beside the user interface, until its release.
    struct Press {
        int finger;
        engine::Vector2 position;
        float time;
    };

    void CountDownToMount(float seconds);
    void OnAttackStateChanged(const DataPacket::Pointer& param);
    void OnEventChangeAutoAttackRangePower(const std::string& power);
    void OnEntityAttrChange(const DataPacket::Pointer& param);
    void OnSceneChanged(const DataPacket::Pointer&);
    void OnPlayerInfoChange(const DataPacket::Pointer& param);

    void OnTargetChanged(engine::SceneObject* oldTarget, engine::SceneObject* newTarget);
    void TakeRelease(const engine::Touch& touch);
    void RetryClickNpc(Ghost& npc);

    void Die();
    void ShowBuffClip();
    void SetWingEquipped(bool isEquipped);
    void OnBodyRebuilt(engine::SceneObject* body);
    void PlayEnterEffect(std::string_view effect);
    void SetRenderersEnabled(bool isEnabled);

    EventContainerOld scriptEvents_{"PlayerMoveControl"};
    std::vector<Press> presses_;
    std::optional<float> secondsToMount_;  // counts down while the player moves on foot
    BuffClip buffClip_;
};

}  // namespace game
