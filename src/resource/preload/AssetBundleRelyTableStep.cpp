/*
 * Starts loading the table at the first poll and turns two callbacks, loaded and parsed, into
 * progress. The step is over once the table is parsed.
 */
#include "resource/preload/AssetBundleRelyTableStep.h"

#include <utility>

#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "resource/tables/AssetBundleRelyTableManager.h"

namespace game {

std::int32_t AssetBundleRelyTableStep::TotalStep() {
    return WeightOf(eEnvironmentConfigStep::AssetBundleRelyStep);
}

std::int32_t AssetBundleRelyTableStep::CurStep() {
    // Polled repeatedly, but only the first call starts the work.
    if (!std::exchange(isInit_, true)) {
        // Registered before the loading starts, so that the event can't be missed.
        EventManager::Instance().RegistEvent(
            EventNameDefine::EVENT_STEP_LOAD_TABLE_COMP, "AssetBundleRelyTableStep",
            EventHandler1::To<&AssetBundleRelyTableStep::CompLoad>(this));
        AssetBundleRelyTableManager::Instance().ThreadInit(
            engine::Action::To<&AssetBundleRelyTableStep::CompParse>(this), true, {});
    }
    // Parsed outranks loaded: the step completes even if the load event never came.
    if (isCompParse_) return TotalStep();
    return isCompLoad_ ? 1 : 0;
}

void AssetBundleRelyTableStep::CompLoad(std::int64_t /*success*/) {
    EventManager::Instance().RemoveEvent(
        EventNameDefine::EVENT_STEP_LOAD_TABLE_COMP, "AssetBundleRelyTableStep",
        EventHandler1::To<&AssetBundleRelyTableStep::CompLoad>(this));
    isCompLoad_ = true;
}

}  // namespace game
