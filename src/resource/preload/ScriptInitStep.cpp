#include "resource/preload/ScriptInitStep.h"

#include <cstddef>

#include "resource/ResourceDoors.h"
#include "resource/preload/AssetBundleRelyTableStep.h"
#include "resource/preload/EnvironmentConfigMgr.h"

namespace game {

std::int32_t ScriptInitStep::TotalStep() {
    return EnvironmentConfigMgr::GetMaxStep(eEnvironmentConfigStep::ScriptInitStep);
}

std::int32_t ScriptInitStep::CurStep() {
    if (isCompAll_ || !AssetBundleRelyTableStep::Instance().isCompParse()) return nCurStep_;
    // A piece that throws is not tried again.
    const std::int32_t piece = nCurStep_++;
    isCompAll_ = nCurStep_ == TotalStep();
    ResourceDoors::scriptInit.at(static_cast<std::size_t>(piece))();
    ResourceDoors::scriptInitDone(piece);
    return nCurStep_;
}

}  // namespace game
