#include "platform/BuryingPointMgr.h"

#include <utility>

#include "core/AppConst.h"
#include "core/TimeMgr.h"
#include "net/HttpMsgUtils.h"

namespace game {

void BuryingPointMgr::AddCacheBuryingPointCacheInfo(std::int32_t type) {
    BuryingPointCacheInfo_.push_back(type);
}

void BuryingPointMgr::BeginCheck() {
    for (const std::int32_t type : std::exchange(BuryingPointCacheInfo_, {})) {
        if (type > 0) HttpMsgUtils::BuryingPointMsg(type, 0, 1);
    }
}

void BuryingPointMgr::CheckBuryingPointData(const std::string&, float) {
    if (!AppConst::IsNetworkReachable() || BuryingPointCacheInfo_.empty()) {
        TimeMgr::Instance().RmvTimeInterval("CheckBurryingPointData");
        return;
    }
    const std::int32_t type = BuryingPointCacheInfo_.front();
    BuryingPointCacheInfo_.erase(BuryingPointCacheInfo_.begin());
    HttpMsgUtils::BuryingPointMsg(type, 0, 1);
}

}  // namespace game
