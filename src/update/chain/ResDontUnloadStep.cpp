#include "update/chain/ResDontUnloadStep.h"

#include <utility>

#include "resource/bundles/ResLoadDataManager.h"
#include "script/queries/ScriptList.h"

namespace game {

std::int32_t ResDontUnloadStep::CurStep() {
    if (!std::exchange(isInit_, true)) {
        for (const std::string& bundlePath : ScriptList("getDontUnloadRes")) {
            ResLoadDataManager::Instance().SetDontUnload(BundlePath(bundlePath), true);
        }
    }
    return TotalStep();
}

}  // namespace game
