#pragma once

#include "core/frame/Singleton.h"
#include "resource/preload/IProgressStep.h"

namespace game {

/// Marks the bundles that the scripts want to keep open for good.
class ResDontUnloadStep : public Singleton<ResDontUnloadStep>, public IProgressStep {
public:
    std::int32_t TotalStep() override { return 10; }
    std::int32_t CurStep() override;

private:
    friend class Singleton<ResDontUnloadStep>;
    ResDontUnloadStep() = default;

    bool isInit_ = false;
};

}  // namespace game
