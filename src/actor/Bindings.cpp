#include "actor/Bindings.h"

#include "actor/Ghost.h"
#include "actor/bridge/ExtFacade.h"
#include "engine/lua/Describe.h"
#include "render/materials/SwitchBodyMaterial.h"
#include "script/hotfix/HotfixInjectionAttribute.h"
#include "script/lua/ScriptCalls.h"

namespace game {

void DescribeActor() {
    engine::Describe<GhostBehavior>("GhostBehavior")
        .Property<&GhostBehavior::m_SwitchBodyMaterial, &GhostBehavior::SetSwitchBodyMaterial>(
            "m_SwitchBodyMaterial")
        .Method<&GhostBehavior::SetSwitchBodyMaterial>("SetSwitchBodyMaterial");
    engine::Describe<Ghost>("Ghost").Extends<GhostBehavior>().Property<&Ghost::EID>("EID");

    engine::Describe<ExtFacade>("ExtFacade")
        .StaticProperty<&ExtFacade::Instance>("Instance")
        .Method<&ExtFacade::onScenePropChanged>("onScenePropChanged")
        .Method<&ExtFacade::OnScenePropStrCHanged>("OnScenePropStrCHanged")
        .Property<&ExtFacade::onScenePropChangedFunc>("onScenePropChangedFunc")
        .Property<&ExtFacade::OnScenePropStrCHangedFunc>("OnScenePropStrCHangedFunc");
    for (const char* slot : {"onScenePropChangedFunc", "OnScenePropStrCHangedFunc"}) {
        HotfixInjectionAttribute::Mark("ExtFacade", slot, slot);
    }
}

}  // namespace game
