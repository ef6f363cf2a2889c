#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Delegate.h"
#include "engine/base/Math.h"

namespace game {

/// Gives the local player orders. Most become commands of `HandleBehaviours`. Positions called `x`
/// and `y` are server cells.
class ActionFacade {
public:
    static void Super_StopCmd(bool allCmd);
    /// Whether a command of that kind is running.
    static bool Super_CheckMatchActionOnAct(int key);

    // These walk without a command; with `cancelAttack` once the attack animation has ended. They
    // are the player's latest order from then on.
    static void FindTarget(engine::Vector3 pos, bool cancelAttack);
    static void FindTarget(float x, float y, bool cancelAttack);
    /// Continues the present order with a walk once the attack animation has ended. It is dropped
    /// when another order comes first.
    static void WalkAfterAttack(engine::Vector3 pos);
    static void FindPath(float x, float y);

    static void FindTargetByCurMapPosition(float x, float y, int ghost_sid);
    static void FindTargetByMapPosition(int mapId, std::int16_t reason, float x, float y,
                                        int ghost_sid);
    static void FindTargetByStaticId(int ghostId, std::int16_t reason);
    /// `ghostType` -1 means any.
    static void FindTargetByStaticIdAndType(int ghostType, int ghostId, std::int16_t reason,
                                            int batch);
    static void HandleQuest(int sid, bool force);
    /// Kills so many monsters of any kind.
    static void AttackTarget(int num);
    /// Kills listed monsters: "1001-3|1002-1" is three of one static id and one of another.
    static void AttackTarget(const std::string& format);
    /// Switches the auto battle once the commands before it are done.
    static void AutoGuaji(bool state, bool showNotify);
    static void ExecuteAction(engine::Action act);
    /// Queues the hot-update command of that class.
    static void ILRAction(const std::string& actName, engine::Action act, const std::string& str);

    /// See `AutoBattleMgr::ChangeAutoState`.
    static void ChangeGuajiState(bool state, bool clearCmd, bool notify, bool force,
                                 engine::Action callback = {});

    /// Calls back as soon as the player is free to act, inside the call if it is. No new attack
    /// starts meanwhile.
    static void Player_CancelAttack(engine::Action callback, bool need_move);
    /// True when the player is free to act, despite its name.
    static bool CheckIsOnAttack(bool needMove);

private:
    static void FindTarget_Create(int dpIdx);
};

}  // namespace game
