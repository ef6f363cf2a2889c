#pragma once

#include "core/frame/Singleton.h"
#include "resource/preload/IProgressStep.h"

namespace game {

/// Starts the managers and adds the components of "GameMain", one sub-step per frame.
class ScriptInitStep : public Singleton<ScriptInitStep>, public IProgressStep {
public:
    std::int32_t TotalStep() override;
    std::int32_t CurStep() override;
    bool isCompAll() const { return isCompAll_; }

private:
    friend class Singleton<ScriptInitStep>;
    ScriptInitStep() = default;

    bool isCompAll_ = false;
    std::int32_t nCurStep_ = 0;
};

}  // namespace game
