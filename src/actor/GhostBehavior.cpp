#include "actor/GhostBehavior.h"

#include "actor/Ghost.h"
#include "render/materials/SwitchBodyMaterial.h"
#include "render/materials/SwitchEquipMaterial.h"

namespace game {

GhostBehavior::GhostBehavior() = default;
GhostBehavior::~GhostBehavior() = default;

SwitchBodyMaterial* GhostBehavior::m_SwitchBodyMaterial() const { return bodyMaterial_.get(); }

void GhostBehavior::SetSwitchBodyMaterial(SwitchBodyMaterial* sbm) { bodyMaterial_ = sbm; }

SwitchEquipMaterial* GhostBehavior::m_SwitchEquipMaterial() const { return equipMaterial_.get(); }

void GhostBehavior::SetSwitchEquipMaterial(SwitchEquipMaterial* sem) { equipMaterial_ = sem; }

Ghost* GhostBehavior::m_Target() const { return target_.get(); }

void GhostBehavior::SetTargetGhost(Ghost* target) { target_ = target; }

}  // namespace game
