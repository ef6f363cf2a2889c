#include "actor/titles/HeadTitleFacade.h"

#include "actor/Ghost.h"
#include "engine/ui/Sprite.h"
#include "script/hotfix/HotfixStatic.h"
#include "script/hotfix/ILDefine.h"

namespace game {

namespace {

template <class... A>
void Call(const char* method, const A&... arguments) {
    CallHotfixStatic(ILDefine::ILClassName_HeadTitleFacade, method, arguments...);
}

}  // namespace

void HeadTitleFacade::SetRandomMsg(Ghost* ghost, const std::string& val) {
    Call(ILDefine::ILFuncName_HeadTitleFacade_SetRandomMsg, ghost, val);
}

void HeadTitleFacade::SetNameObjActive(Ghost* ghost, bool active) {
    Call(ILDefine::ILFuncName_HeadTitleFacade_SetNameObjActive, ghost, active);
}

void HeadTitleFacade::SetName(Ghost* ghost, const std::string& name) {
    Call(ILDefine::ILFuncName_HeadTitleFacade_SetName, ghost, name);
}

void HeadTitleFacade::SetOffLineState(Ghost* ghost, bool isShow) {
    Call(ILDefine::ILFuncName_HeadTitleFacade_SetOffLineState, ghost, isShow);
}

void HeadTitleFacade::SetNameColor(Ghost* ghost, engine::Color color) {
    Call(ILDefine::ILFuncName_HeadTitleFacade_SetNameColor, ghost, color);
}

void HeadTitleFacade::SetHeadPosition(Ghost* ghost, const std::string& title,
                                      const std::string& playername, std::int32_t color1) {
    Call(ILDefine::ILFuncName_HeadTitleFacade_SetHeadPosition, ghost, title, playername, color1);
}

void HeadTitleFacade::ShowScore(Ghost* ghost, std::int32_t score, const std::string& icon) {
    Call(ILDefine::ILFuncName_HeadTitleFacade_ShowScore, ghost, score, icon);
}

void HeadTitleFacade::SetGuildName(Ghost* ghost, const std::string& name, bool show) {
    Call(ILDefine::ILFuncName_HeadTitleFacade_SetGuildName, ghost, name, show);
}

void HeadTitleFacade::SetGuildNameState(Ghost* ghost, bool state) {
    Call(ILDefine::ILFuncName_HeadTitleFacade_SetGuildNameState, ghost, state);
}

void HeadTitleFacade::SetDesignation(Ghost* ghost, const std::string& name) {
    Call(ILDefine::ILFuncName_HeadTitleFacade_SetDesignation, ghost, name);
}

void HeadTitleFacade::SetDesignationState(Ghost* ghost, bool state) {
    Call(ILDefine::ILFuncName_HeadTitleFacade_SetDesignationState, ghost, state);
}

void HeadTitleFacade::SetBossOwner(Ghost* ghost, bool isOwner) {
    Call(ILDefine::ILFuncName_HeadTitleFacade_SetBossOwner, ghost, isOwner);
}

void HeadTitleFacade::SetShowType(Ghost* ghost, HeadTitleShowType type) {
    Call(ILDefine::ILFuncName_HeadTitleFacade_SetShowType, ghost, type);
}

void HeadTitleFacade::RevertShowType(Ghost* ghost) {
    Call(ILDefine::ILFuncName_HeadTitleFacade_RevertShowType, ghost);
}

void HeadTitleFacade::SetDeduction(Ghost* ghost, const std::string& txt, bool show) {
    Call(ILDefine::ILFuncName_HeadTitleFacade_SetDeduction, ghost, txt, show);
}

void HeadTitleFacade::ShowItemName(Ghost* ghost) {
    Call(ILDefine::ILFuncName_HeadTitleFacade_ShowItemName, ghost);
}

void HeadTitleFacade::SetNameFontSize(Ghost* ghost, std::int32_t fontSize) {
    Call(ILDefine::ILFuncName_HeadTitleFacade_SetNameFontSize, ghost, fontSize);
}

void HeadTitleFacade::OnPressNpcTalk(Ghost* ghost, engine::SceneObject* npc) {
    Call(ILDefine::ILFuncName_HeadTitleFacade_OnPressNpcTalk, ghost, npc);
}

void HeadTitleFacade::SetServerName(Ghost* ghost, const std::string& svrName) {
    Call(ILDefine::ILFuncName_HeadTitleFacade_SetServerName, ghost, svrName);
}

void HeadTitleFacade::SetHpAmount(Ghost* ghost, float rate) {
    Call(ILDefine::ILFuncName_HeadTitleFacade_SetHpAmount, ghost, rate);
}

void HeadTitleFacade::SetShowObjName(Ghost* ghost, const std::string& name) {
    Call(ILDefine::ILFuncName_HeadTitleFacade_SetShowObjName, ghost, name);
}

void HeadTitleFacade::SetNpcShowState(Ghost* ghost, engine::Sprite* spr) {
    Call(ILDefine::ILFuncName_HeadTitleFacade_SetNpcShowState, ghost, spr);
}

}  // namespace game
