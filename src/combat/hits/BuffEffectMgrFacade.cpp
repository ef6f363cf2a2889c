#include "combat/hits/BuffEffectMgrFacade.h"

#include "actor/Ghost.h"
#include "combat/hits/BuffEffectMgr.h"
#include "script/queries/FuncIdDefine.h"

namespace game {

bool BuffEffectMgrFacade::ContainsEffectByType(Ghost* ghost, int type) {
    return ghost != nullptr && ghost->ContainsEffectByType(type);
}

void BuffEffectMgrFacade::UpdateBuff(Ghost* ghost) {
    if (ghost != nullptr) ghost->Ghost::UpdateEffect();
}

bool BuffEffectMgrFacade::HasBuff(Ghost* ghost) {
    return ghost != nullptr && ghost->m_BuffEffectMgr && ghost->m_BuffEffectMgr->HasBuff();
}

std::optional<EffectObjects> BuffEffectMgrFacade::GetEffectObjs(Ghost* ghost, int effid) {
    if (ghost == nullptr || !ghost->m_BuffEffectMgr) return std::nullopt;
    return ghost->getEffectObjs(effid);
}

}  // namespace game
