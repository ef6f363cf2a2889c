#pragma once

#include <set>
#include <string>

#include "core/frame/Singleton.h"
#include "engine/base/Object.h"
#include "resource/preload/IProgressStep.h"

namespace game {

/// Loads what the scripts list ahead of its use, and keeps it in `CacheObjects`.
class ResPreLoadStep : public Singleton<ResPreLoadStep>, public IProgressStep {
public:
    std::int32_t TotalStep() override { return 10; }
    /// 0 until the last resource has come, or is known not to come.
    std::int32_t CurStep() override;

    /// The player enters the game: what only the login needed goes.
    void UnloadLoginRes();

private:
    friend class Singleton<ResPreLoadStep>;
    ResPreLoadStep() = default;

    void Request(const std::set<std::string>& names);
    void CompAction(engine::Object* asset, int dataPacketIdx);

    std::set<std::string> setConstRes_;
    std::set<std::string> setLoginRes_;
    bool isInit_ = false;
    int waiting_ = 0;  // for so many resources
};

}  // namespace game
