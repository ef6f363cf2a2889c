#include "actor/bridge/RandomMsgFacade.h"

#include "actor/Ghost.h"
#include "script/hotfix/HotfixStatic.h"
#include "script/hotfix/ILDefine.h"

namespace game {

namespace {

constexpr const char* kClass = ILDefine::ILClassName_RandomMsgFacade;

}  // namespace

void RandomMsgFacade::SetRandomMsgShow(Ghost* ghost, const std::string& text, float interval,
                                       float delayTime, std::int32_t maxCnt) {
    CallHotfixStatic(kClass, "SetRandomMsgShow", ghost, text, interval, delayTime, maxCnt);
}

void RandomMsgFacade::PrepareShowRandomMsg(Ghost* ghost, std::int32_t rdmType) {
    CallHotfixStatic(kClass, "PrepareShowRandomMsg", ghost, rdmType);
}

void RandomMsgFacade::ResetRandomMsgCheckInterval(Ghost* ghost, float interval) {
    CallHotfixStatic(kClass, "ResetRandomMsgCheckInterval", ghost, interval);
}

bool RandomMsgFacade::CheckRandomState(Ghost* ghost) {
    return CallHotfixStatic<bool>(kClass, "CheckRandomState", ghost);
}

}  // namespace game
