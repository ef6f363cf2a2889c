#include "actor/bridge/GhostNPCFacade.h"

#include "actor/bridge/HotfixActorCall.h"
#include "script/hotfix/ILDefine.h"

namespace game {
namespace {

constexpr const char* kClass = ILDefine::ILClassName_GhostNPCFacade;

}  // namespace

void GhostNPCFacade::PlayerIdle2Anim(Ghost* ghostNPC) {
    CallForHotfixActor(kClass, ILDefine::ILFuncName_GhostNPCFacade_PlayerIdle2Anim, ghostNPC);
}

void GhostNPCFacade::AddTaskStateModle(Ghost* ghostNPC) {
    CallForHotfixActor(kClass, ILDefine::ILFuncName_GhostNPCFacade_AddTaskStateModle, ghostNPC);
}

float GhostNPCFacade::CheckNpcDis(Ghost* ghostNPC) {
    return CallForHotfixActor<float>(kClass, ILDefine::ILFuncName_GhostNPCFacade_CheckNpcDis,
                                     ghostNPC);
}

void GhostNPCFacade::SetNpcModel(Ghost* ghostNPC, engine::SceneObject* model) {
    CallForHotfixActor(kClass, ILDefine::ILFuncName_GhostNPCFacade_SetNpcModel, ghostNPC, model);
}

}  // namespace game
