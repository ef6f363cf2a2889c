#include "control/player/PlayerOrders.h"

#include "combat/skills/CombatSystem.h"
#include "control/movement/Movement.h"
#include "control/player/PlayerMoveControl.h"

namespace game {

PlayerOrders::PlayerOrders(PlayerMoveControl& player) : player_(player) {}

unsigned PlayerOrders::Begin() {
    ++latest_;
    if (CombatSystem* combat = player_.m_combatSystem.get()) combat->curUseSkill.reset();
    if (Movement* movement = player_.m_movementSystem.get()) {
        movement->DropSearch();
        movement->SetSeekerEffect(engine::Vector3(0));
    }
    return latest_;
}

}  // namespace game
