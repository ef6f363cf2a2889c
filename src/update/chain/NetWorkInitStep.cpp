#include "update/chain/NetWorkInitStep.h"

#include "actor/looks/HorseInfoMgr.h"
#include "combat/hits/AccurateHitMgr.h"
#include "core/time/DelayedTaskMgr.h"
#include "data/player/PlayerInfoMgr.h"
#include "data/world/ChartDataMgr.h"
#include "data/world/WorldDataMgr.h"
#include "update/chain/ScriptInitStep.h"

namespace game {

namespace {

void RunSubStep(std::int32_t subStep) {
    switch (subStep) {
        case 0:
            PlayerInfoMgr::Instance().Init();
            break;
        case 1:
            WorldDataMgr::Instance().Init();
            HorseInfoMgr::Instance().Init();
            break;
        case 2:
            AccurateHitMgr::Instance().Init();
            DelayedTaskMgr::Instance().Init();
            break;
        default:
            ChartDataMgr::Instance().Init();
            break;
    }
}

}  // namespace

std::int32_t NetWorkInitStep::TotalStep() {
    return WeightOf(eEnvironmentConfigStep::NetWorkInitStep);
}

std::int32_t NetWorkInitStep::CurStep() {
    if (nCurStep_ < TotalStep() && ScriptInitStep::Instance().isCompAll()) RunSubStep(nCurStep_++);
    return nCurStep_;
}

}  // namespace game
