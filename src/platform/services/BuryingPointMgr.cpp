/*
 * Queues tracking points by type and sends them again, oldest first, either all at once or one per
 * timer tick.
 */
#include "platform/services/BuryingPointMgr.h"

#include <utility>

#include "core/config/AppConst.h"
#include "core/time/TimeMgr.h"
#include "net/web/HttpMsgUtils.h"

namespace game {

void BuryingPointMgr::AddCacheBuryingPointCacheInfo(std::int32_t type) {
    cacheInfo_.push_back(type);
}

void BuryingPointMgr::BeginCheck() {
    // The list is emptied before sending, so a point added again meanwhile waits for the next
    // round.
    for (const std::int32_t type : std::exchange(cacheInfo_, {})) {
        if (type > 0) HttpMsgUtils::BuryingPointMsg(type, 0, 1);
    }
}

void BuryingPointMgr::CheckBuryingPointData(const std::string&, float) {
    if (!AppConst::IsNetworkReachable() || cacheInfo_.empty()) {
        // With one point queued, the first tick sends it and the second removes the timer.
        TimeMgr::Instance().RmvTimeInterval("CheckBurryingPointData");
        return;
    }
    const std::int32_t type = cacheInfo_.front();
    cacheInfo_.erase(cacheInfo_.begin());
    HttpMsgUtils::BuryingPointMsg(type, 0, 1);
}

}  // namespace game
