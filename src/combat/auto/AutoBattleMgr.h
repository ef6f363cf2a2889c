#pragma once

#include <cstdint>

#include "core/events/EventContainerOld.h"
#include "core/frame/Singleton.h"
#include "engine/scene/Routine.h"

namespace game {

class PlayerMoveControl;

/// The state of the auto battle, its changes and its step in each frame. It starts and stops
/// `AutoBattleTool`, `AttackTargetMgr` and `FetchItemManager` with itself.
class AutoBattleMgr : public Singleton<AutoBattleMgr> {
public:
    using Listener = engine::Delegate<void(bool)>;

    static constexpr std::int32_t StopAutoBattleStateLangId = 87029;
    static constexpr std::int32_t RecoverAutoBattleStateLangId = 87030;

    void InitManager(PlayerMoveControl* pmc);
    /// Switches off without telling anybody.
    void clearWork();
    void Dispose() { clearWork(); }

    /// With `force` the state changes at once. Otherwise a running auto battle first picks up its
    /// drops, and a request during that wait is dropped. `clearCmd` ends all commands; `notify`
    /// travels to the scripts with the new state.
    void ChangeAutoState(bool state, bool clearCmd, bool notify, bool force,
                         engine::Action callback = {});
    void ChangeAutoBattleState(bool state, bool clearCmd, bool notify, bool force,
                               engine::Action callback = {}) {
        ChangeAutoState(state, clearCmd, notify, force, std::move(callback));
    }
    /// True: the player steers by hand, and the auto battle waits until a second after the last
    /// such call.
    void ChangeAutoBattleManualState(bool state);
    void SetNemesisState(bool state) { isNemesisConfirmed_ = state; }
    /// A position of the skill bar to use again and again; negative for none.
    void SetAutoUseSkill(int idx);
    void SelectNearestTarget();

    void SyncAutoCheck();
    /// Whether the auto battle may fight now.
    bool CanHandleAutoBattle() const;
    /// Attacks the confirmed target; true when it may be attacked.
    bool CanHandleNemesis();

    void AddStateChangeListener(Listener listener) { listeners_.Add(std::move(listener)); }
    void RmvStateChangeListener(const Listener& listener) { listeners_.Remove(listener); }

    bool AutoBattleState() const { return isOn_; }
    bool AutoBattleInManual() const { return isInManual_; }
    bool CanAutoOperation() const { return isOn_ && !isInManual_; }
    /// True while the player keeps attacking its target by itself, with or without auto battle.
    bool IsNemesisConfirmed() const { return isNemesisConfirmed_; }
    bool CurInChanging() const { return isChanging_; }

    /// The last change switched a running auto battle off.
    bool isBeforeAutoBattle = false;

private:
    friend class Singleton<AutoBattleMgr>;
    AutoBattleMgr() = default;

    struct Change {
        bool state = false;
        bool clearCmd = false;
        engine::Action callback;
    };

    void StartGate(const Change& change);
    engine::Routine Gate(Change change);
    void TrulyChangeState(const Change& change);
    void StopAutoBattleActions(engine::Action callback);
    void SendStateChangeNotify(bool state) const;
    void OnAutoStateChange(const DataPacket::Pointer& packet);
    void OnLeaveScene(const DataPacket::Pointer& packet);

    engine::Handle<PlayerMoveControl> player_;
    EventContainerOld events_{"AutoBattleMgr"};
    engine::Multicast<void(bool)> listeners_;
    engine::RoutineHandle gate_;  // an unforced change that waits for its check list
    bool isChanging_ = false;
    bool isOn_ = false;
    bool isInManual_ = false;
    bool isNemesisConfirmed_ = false;
    bool lastNotify_ = false;
};

}  // namespace game
