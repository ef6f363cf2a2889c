#include "actor/Bindings.h"

#include "actor/Ghost.h"
#include "engine/lua/Describe.h"
#include "render/materials/SwitchBodyMaterial.h"
#include "script/lua/ScriptCalls.h"

namespace game {

void DescribeActor() {
    engine::Describe<GhostBehavior>("GhostBehavior")
        .Property<&GhostBehavior::m_SwitchBodyMaterial, &GhostBehavior::SetSwitchBodyMaterial>(
            "m_SwitchBodyMaterial")
        .Method<&GhostBehavior::SetSwitchBodyMaterial>("SetSwitchBodyMaterial");
    engine::Describe<Ghost>("Ghost").Extends<GhostBehavior>().Property<&Ghost::EID>("EID");
}

}  // namespace game
