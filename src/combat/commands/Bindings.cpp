#include "combat/commands/Bindings.h"

#include "combat/commands/ActionFacade.h"
#include "combat/commands/HandleBehaviours.h"
#include "combat/commands/ILActionDerive.h"
#include "engine/lua/Describe.h"

namespace game {

using engine::Describe;

namespace {

void DescribeNumbers() {
    Describe<ActionKey::Number>("ActionKey")
        .Enumerator("Uninitialized", ActionKey::Uninitialized)
        .Enumerator("FindTarget", ActionKey::FindTarget)
        .Enumerator("AttackTarget", ActionKey::AttackTarget)
        .Enumerator("AutoGuaji", ActionKey::AutoGuaji)
        .Enumerator("HandleQuest", ActionKey::HandleQuest)
        .Enumerator("Execute", ActionKey::Execute)
        .Enumerator("TestIlr", ActionKey::TestIlr);
    Describe<ActionState::Number>("ActionState")
        .Enumerator("UnStart", ActionState::UnStart)
        .Enumerator("Compelte", ActionState::Compelte)
        .Enumerator("OnAction", ActionState::OnAction)
        .Enumerator("WaitingLine", ActionState::WaitingLine);
}

}  // namespace

void DescribeCombatCommands() {
    DescribeNumbers();
    Describe<Behaviours>("Behaviours")
        .Property<&Behaviours::mKey>("mKey")
        .Property<&Behaviours::KeyNumber>("KeyNumber")
        .Property<&Behaviours::ActionDPIdx>("ActionDPIdx")
        .Method<&Behaviours::setState>("setState")
        .Method<&Behaviours::getState>("getState")
        .Method<&Behaviours::Update>("Update")
        .Method<&Behaviours::Dispose>("Dispose");
    ILActionDerive::RegisterAdaptor();

    using Actions = ActionFacade;
    Describe<Actions>("ActionFacade")
        .Static<&Actions::Super_StopCmd>("Super_StopCmd")
        .Static<&Actions::Super_CheckMatchActionOnAct>("Super_CheckMatchActionOnAct")
        .Static<static_cast<void (*)(engine::Vector3, bool)>(&Actions::FindTarget)>("FindTarget")
        .Static<static_cast<void (*)(float, float, bool)>(&Actions::FindTarget)>("FindTarget")
        .Static<&Actions::FindTargetByCurMapPosition>("FindTargetByCurMapPosition", 0)
        .Static<&Actions::FindTargetByMapPosition>("FindTargetByMapPosition", 0)
        .Static<&Actions::FindTargetByStaticId>("FindTargetByStaticId")
        .Static<&Actions::FindTargetByStaticIdAndType>("FindTargetByStaticIdAndType", -1)
        .Static<&Actions::HandleQuest>("HandleQuest")
        .Static<static_cast<void (*)(int)>(&Actions::AttackTarget)>("AttackTarget")
        .Static<static_cast<void (*)(const std::string&)>(&Actions::AttackTarget)>("AttackTarget")
        .Static<&Actions::AutoGuaji>("AutoGuaji")
        .Static<&Actions::ChangeGuajiState>("ChangeGuajiState")
        .Static<&Actions::ExecuteAction>("ExecuteAction")
        .Static<&Actions::ILRAction>("ILRAction")
        .Static<&Actions::Player_CancelAttack>("Player_CancelAttack");
}

}  // namespace game
