#pragma once

#include <map>
#include <set>
#include <string>

#include "core/frame/Singleton.h"
#include "engine/base/Delegate.h"
#include "engine/base/Object.h"

namespace game {

/// The few bundles that are needed before the content update has run: paths that begin with
/// "InternalRes". They need no others. They come from the downloaded copy if there is a good one,
/// else from the package.
class InternalResManager : public Singleton<InternalResManager> {
public:
    /// `layer` says how many folders above the asset its bundle lies: with 1,
    /// "InternalRes/Prefab/Box" is "Box" in "InternalRes/Prefab". Null with `onlyLoadBundle`, and
    /// when there is no such asset.
    engine::Object* LoadBundle(const std::string& path, int layer, bool onlyLoadBundle,
                               bool isCompUnload);
    /// The same over several frames. The bundle stays open.
    void StepLoadBundle(const std::string& path, int layer,
                        engine::Delegate<void(engine::Object*)> done);
    void SetDontUnload(const std::string& bundleResPath);
    void Unload(const std::string& bundleResPath);
    /// All that were loaded here.
    void UnloadAllBundle();

private:
    friend class Singleton<InternalResManager>;
    InternalResManager() = default;

    struct Place {
        std::string bundlePath;
        std::string assetName;
    };
    static Place PlaceOf(const std::string& path, int layer);
    std::string& GetInternalResPath(const std::string& bundlePath);
    /// Returns the key of the bundle, which is open unless it is missing.
    const std::string& Open(const std::string& bundlePath);

    std::set<std::string> mDicBundle_;
    std::map<std::string, std::string> dicInternalResPath_;  // chosen once in a run
};

}  // namespace game
