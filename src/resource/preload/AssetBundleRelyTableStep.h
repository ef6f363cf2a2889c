#pragma once

#include "core/frame/Singleton.h"
#include "resource/preload/IProgressStep.h"

namespace game {

/// Reads which bundles need which. The later steps wait for it.
class AssetBundleRelyTableStep : public Singleton<AssetBundleRelyTableStep>, public IProgressStep {
public:
    std::int32_t TotalStep() override;
    std::int32_t CurStep() override;

    /// Also after a table that is missing; the log tells.
    bool isCompParse() const { return isCompParse_; }

private:
    friend class Singleton<AssetBundleRelyTableStep>;
    AssetBundleRelyTableStep() = default;

    void CompLoad(std::int64_t success);
    void CompParse() { isCompParse_ = true; }

    bool isInit_ = false;
    bool isCompLoad_ = false;
    bool isCompParse_ = false;
};

}  // namespace game
