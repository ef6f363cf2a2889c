#pragma once

#include <memory>
#include <string>

#include "core/frame/Singleton.h"
#include "engine/base/Delegate.h"
#include "resource/bundles/VarStore.h"

namespace game {

using AssetCallback = engine::Delegate<void(engine::Object* asset, const std::string& filename,
                                            const std::shared_ptr<VarStore>& varStore)>;

/// Loads resources that are part of the program rather than of the game's content, and that no
/// table lists: bundles below "Resources" in the package.
class ResourceLoadAsync : public Singleton<ResourceLoadAsync> {
public:
    using OnResourceLoadCallBack = engine::Delegate<void(
        const std::string& filename, engine::Object* asset, const AssetCallback& assetcall,
        const std::shared_ptr<VarStore>& varStore)>;

    /// Calls back in a later frame, in the order of asking; with null when there is none. The last
    /// two arguments are passed on to the callback.
    void Load(const std::string& filename, OnResourceLoadCallBack callback,
              AssetCallback assetcall = nullptr, std::shared_ptr<VarStore> varStore = nullptr);
    /// Null when there is none.
    static engine::Object* LoadNow(const std::string& filename);

private:
    friend class Singleton<ResourceLoadAsync>;
    ResourceLoadAsync() = default;
};

}  // namespace game
