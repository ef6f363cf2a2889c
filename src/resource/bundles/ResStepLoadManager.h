#pragma once

#include <cstddef>
#include <deque>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "core/frame/Singleton.h"
#include "resource/bundles/BundleFile.h"

namespace game {

/// Loads bundles over several frames: workers read and check the files, and a few are opened per
/// frame, each after what it needs. While a scene is being loaded nearly all come at once.
class ResStepLoadManager : public Singleton<ResStepLoadManager> {
public:
    void Init();
    /// `ResourceManager::StepLoadComp` follows in any case, in the order of the calls.
    void AddEvent(const std::string& bundlePath, bool isHotRes);
    void OnLateUpdate();

    /// What was read of a bundle that is not open yet, for somebody who cannot wait.
    std::optional<BundleFile::Content> Take(const std::string& bundlePath);

private:
    friend class Singleton<ResStepLoadManager>;
    ResStepLoadManager() = default;

    /// One load: the bundle and all that it needs, in the order of opening.
    struct ResStepLoadInfo {
        std::string bundlePath;
        bool isHotRes;
        std::vector<std::string> order;
        std::size_t asked = 0;   // of them, at the workers
        std::size_t opened = 0;  // or given up

        bool IsOver() const { return opened == order.size(); }
    };

    void CompLoadFile(const std::string& bundlePath, BundleFile::Content& content);
    void ContinueLoad();
    void ParseBundle();
    /// Opens the next bundle of a load, if it is there. Says whether it did.
    bool OpenNext(ResStepLoadInfo& info);

    std::deque<ResStepLoadInfo> listLoadingInfo_;
    std::set<std::string, std::less<>> setLoading_;  // at the workers
    std::map<std::string, BundleFile::Content, std::less<>> dicCompLoad_;
    bool isInit_ = false;
};

}  // namespace game
