#include "actor/GhostExtension.h"

#include "actor/Ghost.h"
#include "script/extensions/BitOper.h"
#include "script/queries/FuncIdDefine.h"

namespace game {

GhostType GhostExtension::GetGhostType(const Ghost* ghost) {
    if (ghost == nullptr) throw engine::MissingObject();
    return ghost->GhostType;
}

std::int64_t GhostExtension::GetProp(const Ghost* ghost, int type) {
    if (ghost == nullptr) throw engine::MissingObject();
    return ghost->GetEntityProp(type);
}

bool GhostExtension::IsForbiddenBehavior(const Ghost* ghost, int bit) {
    return ghost != nullptr &&
           BitOper::CheckBitState(ghost->GetEntityProp(FuncIdDefine::EP_attr_behaviorforbid_data),
                                  bit);
}

}  // namespace game
