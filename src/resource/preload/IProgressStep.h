#pragma once

#include <array>
#include <cstddef>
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

/// Returns the progress units that a kind of step counts for; 0 for one without an entry.
constexpr std::int32_t WeightOf(eEnvironmentConfigStep step) {
    constexpr std::array<std::int32_t, 7> kWeights = {5, 12, 1, 7, 4, 5, 1};
    const auto index = static_cast<std::size_t>(step);
    return index < kWeights.size() ? kWeights[index] : 0;
}

}  // namespace game
