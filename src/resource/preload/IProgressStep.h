#pragma once

#include <cstdint>

namespace game {

/// A piece of the start that shows as part of one progress bar.
class IProgressStep {
public:
    virtual ~IProgressStep() = default;

    /// The units that it counts for when it is done.
    virtual std::int32_t TotalStep() = 0;
    /// The units done so far. Reading does the next piece of work, so only `EnvironmentConfigMgr`
    /// reads it, once per frame.
    virtual std::int32_t CurStep() = 0;
};

enum class eEnvironmentConfigStep : std::int32_t {
    AssetBundleRelyStep = 0,
    LuaPreLoadStep = 1,
    ResPreLoadStep = 2,
    ScriptInitStep = 3,
    NetWorkInitStep = 4,
    TablePreLoadStep = 5,
    ResDontUnloadStep = 6,
    HotfixLoadStep = 7,
    Max = 8
};

}  // namespace game
