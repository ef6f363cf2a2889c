#include "update/chain/NetWorkInitStep.h"

#include "core/time/DelayedTaskMgr.h"
#include "data/world/ChartDataMgr.h"
#include "update/chain/ScriptInitStep.h"

namespace game {

namespace {

void RunSubStep(std::int32_t subStep) {
    switch (subStep) {
        case 0:
            // TODO(player): PlayerInfoMgr.Init()
            break;
        case 1:
            // TODO(player): WorldDataMgr.Init()
            // TODO(actors): HorseInfoMgr.Init()
            break;
        case 2:
            // TODO(combat): AccurateHitMgr.Init()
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
