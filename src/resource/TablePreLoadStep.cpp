/*
 * Parses the resource tables one at a time, a single table per call of CurStep, to spread the
 * work. The number of finished steps is also the index of the next table, so the configured total
 * must not exceed the five listed here, or at() throws.
 */
#include "resource/TablePreLoadStep.h"

#include <array>
#include <cstddef>

#include "resource/AssetBundleRelyTableStep.h"
#include "resource/BigImageSpriteTableManager.h"
#include "resource/DefaultResTableManager.h"
#include "resource/EnvironmentConfigMgr.h"
#include "resource/ExResTableManager.h"
#include "resource/FiltrationDebugResTableManager.h"
#include "resource/SpriteTableManager.h"

namespace game {

std::int32_t TablePreLoadStep::TotalStep() {
    return EnvironmentConfigMgr::GetMaxStep(eEnvironmentConfigStep::TablePreLoadStep);
}

std::int32_t TablePreLoadStep::CurStep() {
    const std::array<TableBase*, 5> tables = {
        &SpriteTableManager::Instance(), &BigImageSpriteTableManager::Instance(),
        &DefaultResTableManager::Instance(), &FiltrationDebugResTableManager::Instance(),
        &ExResTableManager::Instance()};
    // Until the bundle rely table is parsed, the step count stands still and the caller has to ask
    // again.
    if (nCurStep_ < TotalStep() && AssetBundleRelyTableStep::Instance().isCompParse()) {
        tables.at(static_cast<std::size_t>(nCurStep_++))->Init(false, {});
    }
    return nCurStep_;
}

}  // namespace game
