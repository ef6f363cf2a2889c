#include "resource/preload/TablePreLoadStep.h"

#include <array>
#include <cstddef>

#include "resource/preload/AssetBundleRelyTableStep.h"
#include "resource/tables/BigImageSpriteTableManager.h"
#include "resource/tables/DefaultResTableManager.h"
#include "resource/tables/ExResTableManager.h"
#include "resource/tables/FiltrationDebugResTableManager.h"
#include "resource/tables/SpriteTableManager.h"

namespace game {

std::int32_t TablePreLoadStep::TotalStep() {
    return WeightOf(eEnvironmentConfigStep::TablePreLoadStep);
}

std::int32_t TablePreLoadStep::CurStep() {
    const std::array<TableBase*, 5> tables = {
        &SpriteTableManager::Instance(), &BigImageSpriteTableManager::Instance(),
        &DefaultResTableManager::Instance(), &FiltrationDebugResTableManager::Instance(),
        &ExResTableManager::Instance()};
    if (nCurStep_ < TotalStep() && AssetBundleRelyTableStep::Instance().isCompParse()) {
        tables.at(static_cast<std::size_t>(nCurStep_++))->Init(false, {});
    }
    return nCurStep_;
}

}  // namespace game
