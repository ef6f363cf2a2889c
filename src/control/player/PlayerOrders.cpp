#include "control/player/PlayerOrders.h"

#include "combat/auto/AutoBattleMgr.h"
#include "combat/skills/CombatSystem.h"
#include "control/movement/Movement.h"
#include "control/player/PlayerMoveControl.h"

namespace game {

unsigned PlayerOrders::Begin() {
    AutoBattleMgr::Instance().SetNemesisState(false);
    if (CombatSystem* combat = player_.m_combatSystem.get()) combat->SetCurUseSkill(std::nullopt);
    return BeginSkill();
}

unsigned PlayerOrders::BeginSkill() {
    static unsigned last = 0;
    latest_ = ++last;
    if (Movement* movement = player_.m_movementSystem.get()) {
        movement->DropSearch();
        movement->SetSeekerEffect(engine::Vector3(0));
    }
    return latest_;
}

}  // namespace game
