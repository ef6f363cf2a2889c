#pragma once

#include <memory>
#include <span>
#include <string>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "actor/GhostBehavior.h"
#include "actor/GhostComp.h"

namespace game {

struct GhostParam {
    /// For models without a "headTitle" node.
    static constexpr float DefaultHeadTitleHeight = 2.3f;
};

/// An entity of the world, as a component of its scene object: its id and kind, its feature
/// components, its flags and its reactions to them. `GhostBase` (actors that the server moves) and
/// `PlayerMoveControl` (the local player) derive from it.
///
/// A subclass that overrides one form of `OnUpdate` or `LookAtTarget` needs a `using` for the
/// other.
class Ghost : public GhostBehavior {
public:
    ~Ghost() override;

    /// The server's entity id; 0 before it is known.
    int EID = 0;
    /// Must not change while `GhostMgr` holds the actor.
    game::GhostType GhostType{};

    /// A new id for an actor that had one also re-keys what was filed under the old id.
    void SetEID(int eid);
    void ResetGhostType(game::GhostType ghostType) { GhostType = ghostType; }
    game::GhostType GetGhostType() const override { return GhostType; }
    /// A boss is one too.
    bool IsMonster() const {
        return GhostType == game::GhostType::GHOST_TYPE_MONSTER ||
               GhostType == game::GhostType::GHOST_TYPE_MG;
    }
    int GetStaticID() const override { return 0; }
    /// The kind as the local player sees it, for the table of damage numbers; -1 for null.
    static int GetGhostMaskType(Ghost* ghost);

    // Components. A duplicate is logged and added all the same.
    std::span<const std::unique_ptr<GhostComp>> Comps() const { return comps_; }
    /// Null when the component has removed itself in its `InitComp`.
    template <class T>
    T* AddComp() {
        if (const T* present = GetComp<T>()) ReportDuplicate(*present);
        return static_cast<T*>(Attach(std::make_unique<T>()));
    }
    /// The first that is a `T` or derives from it.
    template <class T>
    T* GetComp() const {
        for (const auto& comp : comps_) {
            if constexpr (std::is_final_v<T>) {  // which is far quicker
                const GhostComp& each = *comp;
                if (typeid(each) == typeid(T)) return static_cast<T*>(comp.get());
            } else if (T* found = dynamic_cast<T*>(comp.get())) {
                return found;
            }
        }
        return nullptr;
    }
    template <class T>
    T* GetOrAddComp() {
        T* found = GetComp<T>();
        return found != nullptr ? found : AddComp<T>();
    }
    template <class T>
    void RemoveComp() {
        Detach(GetComp<T>());
    }
    /// By the name of a core component or, with `isIL`, of a hot-update class. Null for a name that
    /// gives none.
    GhostComp* AddComp(const std::string& compStr, bool isIL);
    GhostComp* AddCompByStr(const std::string& compStr) { return AddComp(compStr, false); }
    GhostComp* AddILGhostComp(const std::string& compStr) { return AddComp(compStr, true); }
    GhostComp* GetCompByStr(const std::string& compStr) const;
    GhostComp* GetOrAddCompByStr(const std::string& compStr);
    GhostComp* GetOrAddILGhostComp(const std::string& compStr);
    bool CheckHasCompByStr(const std::string& compStr) const;
    GhostComp* GetCompByType(GhostCompType ghostType) const;
    void RemoveComp(GhostCompType ghostType) { Detach(GetCompByType(ghostType)); }
    void ResetAllComp();
    virtual void InitCommonComp();
    virtual void InitCommonComp(int id);

    // Subclasses override `OnAwake` and `OnGhostDestroy` instead of these two.
    void OnCreated() override;
    void OnDestroyed() override;
    void OnAwake() override {}
    void OnUpdate() override;
    void OnUpdate(float) override {}
    void OnGhostRemoveFormList(float) override {}
    void OnGhostDestroy() override {}

    // The setters only notify: an override stores first and calls them last.
    std::int64_t GetEntityProp(int) const override { return 0; }
    std::string GetEntityStringProp(int) const override { return {}; }
    void SetEntityProp(int id, std::int64_t data) override;
    void SetEntityStringProp(int id, const std::string& data) override;
    std::int64_t GetEntityPropByName(const std::string& idname) const override;
    std::string GetEntityStringPropByName(const std::string& idname) const override;
    void SetEntityPropByName(const std::string& idname, std::int64_t data) override;
    void SetEntityStringPropByName(const std::string& idname, const std::string& data) override;
    bool CheckGhostForbid(int type) const override;

    bool hasEffect(int effectId) const override;
    EffectObjects getEffectObjs(int effectId) const override;
    bool ContainsEffectByType(int type) const override;
    /// Shows what the bits of the effect property say at present.
    virtual void UpdateEffect();
    bool HasGene(int) const override { return false; }
    void AddGene(int, std::int64_t) override {}
    void AddGeneData(int, int, int, int) override {}
    void RemoveGene(int) override {}
    void RemoveGeneData(int) override {}
    engine::Vector3 GetGeneData(int) const override { return engine::Vector3(0); }

    bool CheckGhostState(GhostStateType type) const override;
    void SetGhostState(GhostStateType type, bool state) override;
    bool CheckCombatState(CombatState type) const override;
    void SetCombatState(CombatState type, bool state) override;

    MovementType GetMovementType() const override { return MovementType::None; }
    bool CheckGhostCanMove() const override { return m_CantMoveMap.empty(); }
    void SetGhostCanMove(GhostCantMoveReason type, bool state) override;
    void ClearAllCantMoveReason() override { m_CantMoveMap.clear(); }
    void LookAtTarget(engine::Vector3) override {}
    void LookAtTarget() override;

    bool CheckGhostVisibleState() const override;
    void SetGhostModelVisible() override;
    void SetAnimImp(AnimType type) override { DefaultAnimType = type; }
    void ChangeAnimImp(AnimType type) override;
    engine::SceneObject* GetGhostModel() const override { return mModelPrefab(); }
    bool GetGhostShowState(GhostShowType type) const override;
    void SetGhostShowState(GhostShowType type, bool active) override;
    void SetShadowObject(engine::SceneObject* shadowObj) override;
    void SetShadowState(bool state) override;
    /// Only the living who neither hide nor are away have a shadow and a head title.
    bool IsPresent() const;
    void UpdateShadow() { SetShadowState(IsPresent()); }
    bool VisibleChecker() const override;
    void UpdateCamera() override {}

    std::string ShowName() override { return m_ShowName; }
    void SetShowName(const std::string& name) override { m_ShowName = name; }
    engine::Vector3 m_HeadTitleLocalHeight() const override;
    engine::Vector3 m_HeadTitleGlobalHeight() const override;
    float GetHeight(bool useHeadtitle) const override;
    /// Shows the head title unless the actor is dead, hidden or offline.
    void SetHeadTitleState();

    bool OnRide() const override;
    /// Where the rider sits on the mount that is shown; null without one.
    engine::Transform* HorseModelRidePos() const;
    /// The zero vector without a ride point.
    engine::Vector3 m_HorseModelGlobalPos() const;
    engine::Vector3 m_HorseModelLocalPos() const;
    void DelaySetHorseAnimState(bool state);

    void playAction(GhostActionType) override {}
    void PlayAction(int type) override { playAction(static_cast<GhostActionType>(type)); }
    bool Attack(int skillPos, bool clearSkill, bool force) override;
    void ClearAttackSkills() override {}
    void ClearAttackState() override;
    void SetLastAttack(int eid) override;
    float GetFindTargetRange() const override;
    bool CheckCanBeAttack() override { return false; }
    bool CheckCanBeTarget() override { return false; }
    void SetTabSelectState(bool state) override { TabSelected = state; }
    bool IgnoreClick() override { return false; }

    void OnGhostAccurateHitShow(int type, float damage, int src, int skillId) override;
    void OnGhostRelive() override {}
    void OnSoundBellow(const std::string& content) override;
    void ShowFlyNum(FontType type, const std::string& text, engine::Vector3 criminalPos) override;
    /// Names the skill in a notice when `type` is one that heals.
    static void ShowAddHpTip(int type, int skillid);

    // Reactions: how components and notifications tell the actor that something has changed.
    virtual void MovementReaction(MovementType movetype);
    /// `horse` is null when the actor has dismounted.
    virtual void RiderShowReaction(engine::SceneObject* horse);
    virtual void CombatReaction(CombatState combatType, bool state);
    virtual void GhostActionReaction(GhostActionType) {}
    virtual void GhostStateReaction(GhostStateType type, bool state);
    virtual void GhostBasicInfoReaction(HealthInfoType type, std::int64_t olddata,
                                        std::int64_t newdata);
    virtual void GhostManualOperReaction(ManualOperType) {}
    virtual void OnLastAttackMeChanged(int newEid);

protected:
    Ghost();

    /// Empty until it is set or first asked for.
    std::string m_ShowName;

private:
    static void ReportDuplicate(const GhostComp& present);
    GhostComp* Attach(std::unique_ptr<GhostComp> comp);
    void Detach(GhostComp* comp);
    void ReactToJump(bool jumping);
    void ShowDamageNumber(int type, float damage, Ghost& attacker);
    void ShowHitEffect(int type, int skillId);

    std::vector<std::unique_ptr<GhostComp>> comps_;
    float lastOwnUpdateSeconds_ = 0;  // real time
    mutable engine::Handle<engine::Transform> headTitleAnchor_;
    mutable engine::Handle<engine::Transform> ridePoint_;
};

}  // namespace game
