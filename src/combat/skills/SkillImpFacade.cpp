/*
 * Spreads projectiles around the actor's facing: each end point lies at the skill's range, turned
 * by a multiple of `ang`, and is launched with target id 0.
 */
#include "combat/skills/SkillImpFacade.h"

#include <algorithm>

#include "actor/Ghost.h"
#include "combat/skills/CombatFacade.h"
#include "combat/skills/CombatSystem.h"
#include "control/player/PlayerControlUtils.h"
#include "control/player/PlayerFightControl.h"

namespace game {

void SkillImpFacade::ShowMultiFlyObj(Ghost* ghost, const std::string& flyName, int skillSid,
                                     int cnt, float ang) {
    if (ghost == nullptr) return;
    CombatSystem* combat = ghost->m_combatSystem.get();
    const float reach = CombatFacade::GetSkillDistance(combat, skillSid);
    constexpr int kLargestFan = 360;
    for (int i = 0; i <= std::min(cnt, kLargestFan); ++i) {
        // Odd indices turn one way, even ones the other: with 15 degrees the first five shots go
        // at 0, 15, -15, 30 and -30. A negative `cnt` launches nothing.
        const int steps = i % 2 == 1 ? (i + 1) / 2 : -i / 2;
        const engine::Vector3 end = PlayerControlUtils::Beyond(ghost->GetTransform(), reach,
                                                               static_cast<float>(steps) * ang);
        PlayerFightControl::CreateFlyingObj(flyName, skillSid,
                                            CombatFacade::GetAttackLinkNumber(combat), end,
                                            /*targetEid=*/0);
    }
}

}  // namespace game
