#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/frame/Singleton.h"

namespace game {

/// Keeps the tracking points that did not arrive, and sends them again. They live as long as the
/// process.
class BuryingPointMgr : public Singleton<BuryingPointMgr> {
public:
    void AddCacheBuryingPointCacheInfo(std::int32_t type);
    /// Sends all again. Called when the service says that it wants them.
    void BeginCheck();
    /// Sends one again; for a timer called "CheckBurryingPointData", which ends with the last one.
    void CheckBuryingPointData(const std::string& name, float time);

private:
    friend class Singleton<BuryingPointMgr>;
    BuryingPointMgr() = default;

    std::vector<std::int32_t> cacheInfo_;
};

}  // namespace game
