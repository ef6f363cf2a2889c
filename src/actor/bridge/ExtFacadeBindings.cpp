#include "actor/bridge/ExtFacadeBindings.h"

#include "actor/Ghost.h"
#include "actor/bridge/ExtFacade.h"
#include "engine/lua/Describe.h"
#include "script/hotfix/HotfixInjectionAttribute.h"
#include "script/lua/ScriptCalls.h"

namespace game {

namespace {

/// Describes a listener slot, and marks it for the hot-update module under its own name.
template <auto Slot>
void DescribeListener(const char* name) {
    engine::Describe<ExtFacade>("ExtFacade").Property<Slot>(name);
    HotfixInjectionAttribute::Mark("ExtFacade", name, name);
}

}  // namespace

void DescribeExtFacade() {
    engine::Describe<ExtFacade>("ExtFacade")
        .StaticProperty<&ExtFacade::Instance>("Instance")
        .Property<&ExtFacade::ExtTable>("ExtTable")
        .Method<&ExtFacade::onAttrChange>("onAttrChange")
        .Method<&ExtFacade::onStringAttrChange>("onStringAttrChange")
        .Method<&ExtFacade::onGhostActionChanged>("onGhostActionChanged")
        .Method<&ExtFacade::onGhostStateChanged>("onGhostStateChanged")
        .Method<&ExtFacade::onGhostBasicInfoChanged>("onGhostBasicInfoChanged")
        .Method<&ExtFacade::onGameMapChanged>("onGameMapChanged")
        .Method<&ExtFacade::onScenePropChanged>("onScenePropChanged")
        .Method<&ExtFacade::OnScenePropStrCHanged>("OnScenePropStrCHanged")
        .Method<&ExtFacade::onGameMapLoadComp>("onGameMapLoadComp")
        .Method<&ExtFacade::onGhostModelLoaded>("onGhostModelLoaded")
        .Method<&ExtFacade::onGhostAppear>("onGhostAppear")
        .Method<&ExtFacade::onGhostRemove>("onGhostRemove")
        .Method<&ExtFacade::onGhostCompInit>("onGhostCompInit")
        .Method<&ExtFacade::onGhostMoveNotifyWithoutNormal>("onGhostMoveNotifyWithoutNormal")
        .Method<&ExtFacade::onGhostBecameTarget>("onGhostBecameTarget")
        .Method<&ExtFacade::onGhostRemoveTarget>("onGhostRemoveTarget")
        .Method<&ExtFacade::onAttackStateChanged>("onAttackStateChanged")
        .Method<&ExtFacade::onGhostTargetChanged>("onGhostTargetChanged")
        .Method<&ExtFacade::onGhostUseSkill>("onGhostUseSkill")
        .Method<&ExtFacade::onLastAttackMeChanged>("onLastAttackMeChanged")
        .Method<&ExtFacade::onMoveStateChange>("onMoveStateChange")
        .Method<&ExtFacade::onEffectStateChanged>("onEffectStateChanged")
        .Method<&ExtFacade::onHorseModelChanged>("onHorseModelChanged")
        .Method<&ExtFacade::onPlayerEidChanged>("onPlayerEidChanged")
        .Method<&ExtFacade::OnClientGmFunc>("OnClientGmFunc")
        .Method<&ExtFacade::ClearDelegate>("ClearDelegate");

    DescribeListener<&ExtFacade::onAttrChangeFunc>("onAttrChangeFunc");
    DescribeListener<&ExtFacade::onStringAttrChangeFunc>("onStringAttrChangeFunc");
    DescribeListener<&ExtFacade::onGhostActionChangedFunc>("onGhostActionChangedFunc");
    DescribeListener<&ExtFacade::onGhostStateChangedFunc>("onGhostStateChangedFunc");
    DescribeListener<&ExtFacade::onGhostBasicInfoChangedFunc>("onGhostBasicInfoChangedFunc");
    DescribeListener<&ExtFacade::onGameMapChangedFunc>("onGameMapChangedFunc");
    DescribeListener<&ExtFacade::onScenePropChangedFunc>("onScenePropChangedFunc");
    DescribeListener<&ExtFacade::OnScenePropStrCHangedFunc>("OnScenePropStrCHangedFunc");
    DescribeListener<&ExtFacade::onGameMapLoadCompFunc>("onGameMapLoadCompFunc");
    DescribeListener<&ExtFacade::onGhostModelLoadedFunc>("onGhostModelLoadedFunc");
    DescribeListener<&ExtFacade::onGhostAppearFunc>("onGhostAppearFunc");
    DescribeListener<&ExtFacade::onGhostRemoveFunc>("onGhostRemoveFunc");
    DescribeListener<&ExtFacade::onGhostCompInitFunc>("onGhostCompInitFunc");
    DescribeListener<&ExtFacade::onGhostMoveNotifyWithoutNormalFunc>(
        "onGhostMoveNotifyWithoutNormalFunc");
    DescribeListener<&ExtFacade::onGhostBecameTargetFunc>("onGhostBecameTargetFunc");
    DescribeListener<&ExtFacade::onGhostRemoveTargetFunc>("onGhostRemoveTargetFunc");
    DescribeListener<&ExtFacade::onAttackStateChangedFunc>("onAttackStateChangedFunc");
    DescribeListener<&ExtFacade::onGhostTargetChangedFunc>("onGhostTargetChangedFunc");
    DescribeListener<&ExtFacade::onGhostUseSkillFunc>("onGhostUseSkillFunc");
    DescribeListener<&ExtFacade::onLastAttackMeChangedFunc>("onLastAttackMeChangedFunc");
    DescribeListener<&ExtFacade::onMoveStateChangeFunc>("onMoveStateChangeFunc");
    DescribeListener<&ExtFacade::onEffectStateChangedFunc>("onEffectStateChangedFunc");
    DescribeListener<&ExtFacade::onHorseModelChangedFunc>("onHorseModelChangedFunc");
    DescribeListener<&ExtFacade::onPlayerEidChangedFunc>("onPlayerEidChangedFunc");
}

}  // namespace game
