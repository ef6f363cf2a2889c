#pragma once

#include <deque>
#include <map>
#include <string>
#include <vector>

#include "core/frame/Singleton.h"
#include "engine/base/Delegate.h"

namespace game {

/// The way to everything that lies in bundles. A resource path such as
/// "ResFile/Model/Monster/Monster_01" leads to the bundle of that name, or to that of the nearest
/// folder above it, and to the asset that its last part names. A hot resource is one that the
/// content update knows; any other path names its bundle's file or address directly.
///
/// Main thread only. What is missing or damaged gives a log line and null.
class ResourceManager : public Singleton<ResourceManager> {
public:
    /// Gets the asset, or null, and the handle of `DataPacketPool` that the caller sent along.
    using LoadComp = engine::Delegate<void(engine::Object* asset, int dataPacketIdx)>;

    /// Loads at once, what the bundle needs first. With `isCompUnload` the bundle is closed again;
    /// what came out of it stays usable. Most resources are hot, and need their bundle only once.
    engine::Object* LoadBundle(const std::string& path, bool isHotRes = true,
                               bool isCompUnload = true);
    template <class T>
    T* LoadBundle(const std::string& path, bool isHotRes = true, bool isCompUnload = true) {
        return dynamic_cast<T*>(LoadBundle(path, isHotRes, isCompUnload));
    }

    /// Loads over several frames and then calls back, in a later frame than this one, also when the
    /// load fails. False when the path leads nowhere; then nobody is called.
    bool StepLoadBundle(const std::string& path, LoadComp loadCompAction, int dataPacketIdx,
                        bool isHotRes = true, bool isCompUnload = true);
    /// The same for an asset of a bundle that is known already.
    void StepLoadAsset(const std::string& bundlePath, const std::string& assetName,
                       LoadComp loadCompAction, int dataPacketIdx, bool isHotRes,
                       bool isCompUnload);

    /// Turns a resource path into that of a bundle and the name of an asset. Both are empty when
    /// the resource belongs to a pack that is still to come and nothing stands in for it.
    void CheckDefaultPath(std::string& bundlePath, std::string& assetName, bool isHotRes) const;
    /// The bundle that holds what would lie in this one: itself or that of a folder above it. Empty
    /// when there is none.
    std::string GetBundlePath(const std::string& bundlePath) const;

    /// Opens a bundle after those that it needs. A host, when there is one, needs it from now on.
    void LoadRelyRes(const std::string& bundlePath, const std::string& hostPath, bool isHotRes);

    /// The bundle's callbacks are due: it is there, or cannot be had.
    void StepLoadComp(const std::string& bundlePath);
    /// Whether there are callbacks to come for that bundle.
    bool IsAwaited(const std::string& bundlePath) const {
        return dicStepWait_.contains(bundlePath);
    }
    /// Nobody is called for that bundle any more.
    void UnloadStep(const std::string& bundlePath);

    /// The part after the last "/", and the one before it.
    static std::string GetObjName(const std::string& path);
    static std::string GetDirName(const std::string& path);

    /// Takes its place in the frame. The first stepped load does it at the latest.
    void Init();
    /// One callback for each bundle that is due; what takes too long goes on in the next frame.
    void OnLateUpdate();

private:
    friend class Singleton<ResourceManager>;
    ResourceManager() = default;

    struct StepResLoadInfo {
        std::string objName;
        LoadComp loadCompAction;
        int dataPacketIdx = 0;
        bool isCompUnload = false;
    };

    void Deliver(const std::string& bundlePath);

    // Who waits for each bundle, in the order of asking; never empty.
    std::map<std::string, std::deque<StepResLoadInfo>, std::less<>> dicStepWait_;
    std::vector<std::string> listCompLoad_;  // bundles whose callbacks are due
    std::deque<std::string> pass_;           // those that are still due in this round
    bool bInit_ = false;
};

}  // namespace game
