#pragma once

#include "core/frame/Singleton.h"

namespace game {

class PlayerMoveControl;

/// Starts and stops everything that acts for the local player, with the life of its actor: the
/// command queue, the auto battle, the quest automation and their counterparts in the scripts.
class ActionControlMgr : public Singleton<ActionControlMgr> {
public:
    void InitManager(PlayerMoveControl* pmc);
    void Dispose();
    /// Calls "Init" or "Dispose" of the scripts' table "GameManager".
    void HandleLuaManager(bool state);

private:
    friend class Singleton<ActionControlMgr>;
    ActionControlMgr() = default;
};

}  // namespace game
