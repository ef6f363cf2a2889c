#include "actor/bridge/BridgeBindings.h"

#include "actor/bridge/GhostFlyingObjFacade.h"
#include "actor/bridge/GhostItemFacade.h"
#include "actor/bridge/GhostLeapFacade.h"
#include "actor/bridge/GhostNPCFacade.h"
#include "actor/bridge/GhostPetFacade.h"
#include "actor/bridge/GuardMgrFacade.h"
#include "actor/bridge/ILGhostBaseBridge.h"
#include "actor/bridge/RandomMsgFacade.h"
#include "actor/bridge/SummonMgrFacade.h"
#include "control/movement/SeekerTargetComponent.h"
#include "engine/lua/Describe.h"

namespace game {

namespace {

std::shared_ptr<engine::LuaTable> InstanceOf(const ILGhostBaseBridge& bridge) {
    return bridge.ILGhostBase().Instance();
}

/// Lets the actor walk and turn on the server's word; the component has no name to be added by.
void AddSeekerTarget(ILGhostBaseBridge& bridge) { bridge.GetOrAddComp<SeekerTargetComponent>(); }

}  // namespace

void DescribeHotfixBridge() {
    engine::Describe<ILGhostBaseBridge>("ILGhostBaseBridge")
        .Extends<GhostBase>()
        .Property<&InstanceOf>("ILGhostBase")
        .Method<&ILGhostBaseBridge::InitializeDerive>("InitializeDerive")
        .Method<&ILGhostBaseBridge::InitializeBase>("InitializeBase")
        .Method<&AddSeekerTarget>("AddSeekerTarget");
    engine::Describe<GhostNPCFacade>("GhostNPCFacade")
        .Static<&GhostNPCFacade::PlayerIdle2Anim>("PlayerIdle2Anim")
        .Static<&GhostNPCFacade::AddTaskStateModle>("AddTaskStateModle")
        .Static<&GhostNPCFacade::CheckNpcDis>("CheckNpcDis")
        .Static<&GhostNPCFacade::SetNpcModel>("SetNpcModel");
    engine::Describe<GhostItemFacade>("GhostItemFacade")
        .Static<&GhostItemFacade::HandleFetch>("HandleFetch")
        .Static<&GhostItemFacade::SetPickMsgState>("SetPickMsgState")
        .Static<&GhostItemFacade::GetItemId>("GetItemId");
    engine::Describe<GhostPetFacade>("GhostPetFacade")
        .Static<&GhostPetFacade::GetPetOwnerEid>("GetPetOwnerEid")
        .Static<&GhostPetFacade::RefreshAtkSpeed>("RefreshAtkSpeed");
    engine::Describe<GhostFlyingObjFacade>("GhostFlyingObjFacade")
        .Static<&GhostFlyingObjFacade::SetFlyingObjOwner>("SetFlyingObjOwner")
        .Static<&GhostFlyingObjFacade::GetFlyingObjLifeTime>("GetFlyingObjLifeTime");
    engine::Describe<GhostLeapFacade>("GhostLeapFacade")
        .Static<&GhostLeapFacade::GhostLeap>("GhostLeap")
        .Static<&GhostLeapFacade::CustomLeap>("CustomLeap")
        .Static<&GhostLeapFacade::GhostLeapStart>("GhostLeapStart")
        .Static<&GhostLeapFacade::ClearLeapState>("ClearLeapState");
    engine::Describe<RandomMsgFacade>("RandomMsgFacade")
        .Static<&RandomMsgFacade::SetRandomMsgShow>("SetRandomMsgShow")
        .Static<&RandomMsgFacade::PrepareShowRandomMsg>("PrepareShowRandomMsg")
        .Static<&RandomMsgFacade::ResetRandomMsgCheckInterval>("ResetRandomMsgCheckInterval")
        .Static<&RandomMsgFacade::CheckRandomState>("CheckRandomState");
    engine::Describe<SummonMgrFacade>("SummonMgrFacade")
        .Static<&SummonMgrFacade::DelSummonById>("DelSummonById")
        .Static<&SummonMgrFacade::ContainSummonById>("ContainSummonById")
        .Static<&SummonMgrFacade::GetSummonById>("GetSummonById");
    engine::Describe<GuardMgrFacade>("GuardMgrFacade")
        .Static<&GuardMgrFacade::GetGuardObject>("GetGuardObject");
}

}  // namespace game
