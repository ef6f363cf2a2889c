#include "resource/preload/NetWorkInitStep.h"

#include <cstddef>

#include "resource/ResourceDoors.h"
#include "resource/preload/EnvironmentConfigMgr.h"
#include "resource/preload/ScriptInitStep.h"

namespace game {

std::int32_t NetWorkInitStep::TotalStep() {
    return EnvironmentConfigMgr::GetMaxStep(eEnvironmentConfigStep::NetWorkInitStep);
}

std::int32_t NetWorkInitStep::CurStep() {
    if (nCurStep_ < TotalStep() && ScriptInitStep::Instance().isCompAll()) {
        ResourceDoors::netWorkInit.at(static_cast<std::size_t>(nCurStep_++))();
    }
    return nCurStep_;
}

}  // namespace game
