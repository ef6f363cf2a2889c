#pragma once

#include <string>
#include <utility>

#include "engine/asset/Asset.h"

namespace engine {

/// Owns an asset that was made at run time, such as a component's material, and destroys it when it
/// is replaced or goes itself. Empty when somebody else has destroyed the asset.
template <class T>
class OwnedAsset {
public:
    OwnedAsset() = default;
    OwnedAsset(const OwnedAsset&) = delete;
    OwnedAsset& operator=(const OwnedAsset&) = delete;
    ~OwnedAsset() { Reset(); }

    template <class... A>
    T& Make(std::string name, A&&... arguments) {
        Reset();
        asset_ = &Asset::Make<T>(std::move(name), std::forward<A>(arguments)...);
        return *asset_;
    }
    void Reset() { DestroyNow(std::exchange(asset_, nullptr).get()); }

    T* get() const { return asset_.get(); }
    T& operator*() const { return *asset_; }
    T* operator->() const { return &*asset_; }
    explicit operator bool() const { return static_cast<bool>(asset_); }

private:
    Handle<T> asset_;
};

}  // namespace engine
