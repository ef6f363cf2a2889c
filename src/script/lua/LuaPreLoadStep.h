#pragma once

#include <cstdint>
#include <deque>
#include <map>
#include <optional>
#include <string>

#include "core/frame/Singleton.h"
#include "engine/base/Delegate.h"
#include "resource/preload/IProgressStep.h"

namespace game {

/// Starts the scripts: runs the boot module, and then every module that it asks for, in that order
/// and a few per frame, while their texts arrive from the bundles.
///
/// A module without text is reported and left out, and so is one that fails. Without a working boot
/// module there are no scripts, and no game.
class LuaPreLoadStep : public Singleton<LuaPreLoadStep>, public IProgressStep {
public:
    std::int32_t TotalStep() override;
    std::int32_t CurStep() override;
    bool isCompAll() const { return isCompAll_; }
    /// The boot module has failed. The step gets no further then.
    bool HasFailed() const { return hasFailed_; }

    /// The text of a module that has arrived; null when there is none, and again when all have run.
    const std::string* GetContent(const std::string& path) const;

private:
    friend class Singleton<LuaPreLoadStep>;
    friend struct LuaPreLoadStepTest;
    LuaPreLoadStep() = default;

    struct PerLuaInfo {
        std::optional<std::string> text;
        bool isMissing = false;  // it will never arrive
    };

    /// Runs the boot module; false when it does not do what it has to.
    bool Init();
    void UpdateProgress();
    void RunReady();
    void ExecutePreLoad(const std::string& path);
    void OnArrived(engine::Object* asset, int dataPacketIdx);
    void Finish();

    int maxStep_ = -1;  // not read yet
    int loadNum_ = 0;   // modules handled so far
    int curStep_ = 0;
    bool isInit_ = false;
    bool isCompAll_ = false;
    bool hasFailed_ = false;
    std::map<std::string, PerLuaInfo> allLuaInfo_;  // by the path as the scripts gave it
    std::deque<std::string> waitRequire_;

    // What the boot module defines.
    engine::Delegate<void(const std::string&)> execute_;
    engine::Action requireAll_;
    engine::Delegate<std::optional<std::string>()> nextPath_;
};

}  // namespace game
