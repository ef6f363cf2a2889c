#pragma once

#include "core/frame/Singleton.h"
#include "resource/preload/IProgressStep.h"

namespace game {

/// Lets the managers of the player's data listen to the server, a few per frame.
class NetWorkInitStep : public Singleton<NetWorkInitStep>, public IProgressStep {
public:
    std::int32_t TotalStep() override;
    std::int32_t CurStep() override;

private:
    friend class Singleton<NetWorkInitStep>;
    NetWorkInitStep() = default;

    std::int32_t nCurStep_ = 0;
};

}  // namespace game
