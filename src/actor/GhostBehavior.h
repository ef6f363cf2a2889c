#pragma once

#include <cstdint>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "actor/GhostEnums.h"
#include "engine/base/Math.h"
#include "engine/scene/SceneObject.h"
#include "render/effects/EffectPlay.h"

namespace game {

class AnimComponent;
class AnimatorHelper;
class BuffEffectMgr;
class CombatSystem;
class Ghost;
class GhostComp;
class Movement;
class SwitchBodyMaterial;
class SwitchEquipMaterial;

/// The root of the actor classes: what every actor holds, and the operations that it answers.
/// `Ghost` gives their default behaviour. The data members are plain values; side effects belong to
/// the operations.
class GhostBehavior : public engine::Component {
public:
    ~GhostBehavior() override;

    /// Call it through a copy of the pointer: its callbacks may make the actor drop it.
    std::shared_ptr<BuffEffectMgr> m_BuffEffectMgr;
    /// At most one of the two animation drivers is present; see `ChangeAnimImp`.
    std::shared_ptr<AnimatorHelper> m_AnimatorHelper;
    engine::Handle<AnimComponent> m_animComponent;
    engine::Handle<Movement> m_movementSystem;
    engine::Handle<CombatSystem> m_combatSystem;
    /// Bit n is `GhostStateType` n.
    std::int32_t m_State = 0;
    /// Bit n is `CombatState` n.
    std::int32_t m_CombatState = 0;
    std::set<GhostCantMoveReason> m_CantMoveMap;
    GhostActionType ActionType{};
    int LastAttackMe = 0;
    bool TabSelected = false;
    engine::Handle<engine::SceneObject> ShadowObject;
    AnimType DefaultAnimType = AnimType::AnimComp;

    // Properties.
    virtual GhostComp* m_HeadTitleContainer() const { return nullptr; }
    /// The body of the model that is shown; effects find the actor's bones through it.
    virtual SwitchBodyMaterial* m_SwitchBodyMaterial() const;
    virtual void SetSwitchBodyMaterial(SwitchBodyMaterial* sbm);
    virtual SwitchEquipMaterial* m_SwitchEquipMaterial() const;
    virtual void SetSwitchEquipMaterial(SwitchEquipMaterial* sem);
    /// World units per second.
    virtual float MoveSpeed() const { return moveSpeed_; }
    virtual void SetMoveSpeed(float speed) { moveSpeed_ = speed; }
    /// Where the head title is drawn, in the world.
    virtual engine::Vector3 m_HeadTitleGlobalHeight() const = 0;
    virtual engine::Vector3 m_HeadTitleLocalHeight() const = 0;
    virtual Ghost* m_Target() const;
    virtual void SetTargetGhost(Ghost* target);
    virtual bool OnRide() const = 0;
    /// The loaded model, a child of the actor's object; null until it has arrived.
    virtual engine::SceneObject* mModelPrefab() const { return model_.get(); }
    virtual void SetModelPrefab(engine::SceneObject* model) { model_ = model; }
    virtual int Level() const { return 0; }
    virtual void SetLevel(int) {}
    virtual std::string Name() const { return {}; }
    virtual void SetName(const std::string&) {}
    /// The name in the head title.
    virtual std::string ShowName() = 0;
    virtual void SetShowName(const std::string& name) = 0;
    /// 0 when nobody has killed the actor.
    virtual int KillerEid() const { return killerEid_; }
    virtual void SetKillerEid(int eid) { killerEid_ = eid; }

    // Life cycle.
    /// Before the actor joins the update channel.
    virtual void OnAwake() = 0;
    /// Every frame, also while the object is inactive.
    virtual void OnUpdate() = 0;
    /// At most every 0.1 s, with the real seconds since the last call.
    virtual void OnUpdate(float deltaTime) = 0;
    /// `GhostMgr` removes the actor; its object lasts `time` seconds more.
    virtual void OnGhostRemoveFormList(float time) = 0;
    /// After the actor has left the update channel.
    virtual void OnGhostDestroy() = 0;

    // Entity properties, by id or by dotted name. Unknown ones read as 0 or empty.
    virtual std::int64_t GetEntityProp(int id) const = 0;
    virtual std::int64_t GetEntityPropByName(const std::string& idname) const = 0;
    virtual std::string GetEntityStringProp(int type) const = 0;
    virtual std::string GetEntityStringPropByName(const std::string& idname) const = 0;
    virtual void SetEntityProp(int id, std::int64_t data) = 0;
    virtual void SetEntityPropByName(const std::string& idname, std::int64_t data) = 0;
    virtual void SetEntityStringProp(int id, const std::string& data) = 0;
    virtual void SetEntityStringPropByName(const std::string& idname, const std::string& data) = 0;
    /// Whether that bit of the client-side prohibitions is set.
    virtual bool CheckGhostForbid(int type) const = 0;

    // State effects and buffs ("genes").
    virtual bool hasEffect(int effectId) const = 0;
    virtual EffectObjects getEffectObjs(int effectId) const = 0;
    virtual bool ContainsEffectByType(int type) const = 0;
    virtual bool HasGene(int gid) const = 0;
    virtual void AddGene(int gid, std::int64_t duration) = 0;
    virtual void AddGeneData(int gid, int x, int y, int z) = 0;
    virtual void RemoveGene(int gid) = 0;
    virtual void RemoveGeneData(int gid) = 0;
    virtual engine::Vector3 GetGeneData(int gid) const = 0;

    // Movement.
    virtual MovementType GetMovementType() const = 0;
    virtual bool CheckGhostCanMove() const = 0;
    /// True lifts the reason, false imposes it.
    virtual void SetGhostCanMove(GhostCantMoveReason type, bool state) = 0;
    virtual void ClearAllCantMoveReason() = 0;
    virtual void LookAtTarget(engine::Vector3 pos) = 0;
    virtual void LookAtTarget() = 0;

    // The model.
    virtual bool CheckGhostVisibleState() const = 0;
    /// Shows or hides the model as `CheckGhostVisibleState` says.
    virtual void SetGhostModelVisible() = 0;
    virtual void SetAnimImp(AnimType type) = 0;
    virtual void ChangeAnimImp(AnimType type) = 0;
    virtual engine::SceneObject* GetGhostModel() const = 0;
    virtual bool GetGhostShowState(GhostShowType type) const = 0;
    virtual void SetGhostShowState(GhostShowType type, bool active) = 0;
    /// Above the feet.
    virtual float GetHeight(bool useHeadtitle) const = 0;
    virtual void SetShadowObject(engine::SceneObject* shadowObj) = 0;
    virtual void SetShadowState(bool state) = 0;
    /// Whether the visibility limits may hide this actor.
    virtual bool VisibleChecker() const = 0;
    virtual void UpdateCamera() = 0;

    // Actions and fighting.
    virtual void playAction(GhostActionType type) = 0;
    virtual void PlayAction(int type) = 0;
    virtual bool Attack(int skillPos, bool clearSkill, bool force) = 0;
    virtual void ClearAttackSkills() = 0;
    virtual void ClearAttackState() = 0;
    virtual void SetLastAttack(int eid) = 0;
    /// One hit of `src` lands. `type` is its execution type; `damage` is negative for damage.
    virtual void OnGhostAccurateHitShow(int type, float damage, int src, int skillId) = 0;
    virtual void OnGhostRelive() = 0;
    /// Plays one of "id#percent;id#percent".
    virtual void OnSoundBellow(const std::string& content) = 0;
    /// A damage number that flies away from the attacker's position.
    virtual void ShowFlyNum(FontType type, const std::string& text,
                            engine::Vector3 criminalPos) = 0;
    virtual float GetFindTargetRange() const = 0;
    virtual bool CheckCanBeAttack() = 0;
    virtual bool CheckCanBeTarget() = 0;
    virtual void SetTabSelectState(bool state) = 0;
    virtual bool IgnoreClick() = 0;

    // Flags. A change is reported to the actor's own reaction first, then to the scripts.
    virtual bool CheckCombatState(CombatState type) const = 0;
    virtual void SetCombatState(CombatState type, bool state) = 0;
    virtual bool CheckGhostState(GhostStateType type) const = 0;
    virtual void SetGhostState(GhostStateType type, bool state) = 0;

    /// The table id: of a monster, its monster id.
    virtual int GetStaticID() const = 0;
    virtual game::GhostType GetGhostType() const = 0;

protected:
    GhostBehavior();

private:
    engine::Handle<SwitchBodyMaterial> bodyMaterial_;
    engine::Handle<SwitchEquipMaterial> equipMaterial_;
    engine::Handle<Ghost> target_;
    engine::Handle<engine::SceneObject> model_;
    float moveSpeed_ = 0;
    int killerEid_ = 0;
};

}  // namespace game
