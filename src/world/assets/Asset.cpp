/*
 * Ties a request for one path to the loader that its load type selects. A loader reports back
 * through NotifyLoaded, which calls the single loadedListener and then those collected by
 * WhenLoaded. Loading is started apart from construction, since NotifyLoaded needs a shared
 * pointer that already owns the asset.
 */
#include "world/assets/Asset.h"

#include <utility>

#include "world/assets/AppDataLoader.h"
#include "world/assets/AssetBundleLoader.h"
#include "world/assets/ResourceLoader.h"
#include "world/assets/WWWLoader.h"

namespace game {

namespace {

std::unique_ptr<LoaderBase> MakeLoader(Asset& asset, LoadType loadType) {
    switch (loadType) {
        case LoadType::Type_Resources:
        case LoadType::Type_Auto:
            return std::make_unique<ResourceLoader>(asset);
        case LoadType::Type_AssetBundle:
            return std::make_unique<AssetBundleLoader>(asset);
        case LoadType::Type_AppData:
            return std::make_unique<AppDataLoader>(asset);
        case LoadType::Type_WWW:
            return std::make_unique<WWWLoader>(asset);
        default:
            return std::make_unique<LoaderBase>(asset);
    }
}

}  // namespace

Asset::Asset(std::string path, AssetType assetType, LoadType loadType)
    : assetPath(std::move(path)), type(assetType), loader(MakeLoader(*this, loadType)) {
    // Type_Auto shares ResourceLoader with Type_Resources; this flag is what makes it load inside
    // the call.
    loader->IsAsync = loadType != LoadType::Type_Auto;
}

void Asset::Release() {
    loadedListener = nullptr;
    waiting_.Clear();
    loader->Release();
}

void Asset::WhenLoaded(const LoadedListener& listener) {
    if (loaded()) {
        listener(*this);
    } else {
        waiting_.Add(listener);
    }
}

void Asset::NotifyLoaded() {
    const auto self = shared_from_this();  // a listener may empty the library
    loadedListener(*this);
    // The list is emptied before the calls, so a later notification, such as the one after a model
    // is parsed, does not reach these listeners again, while loadedListener stays attached.
    std::exchange(waiting_, {})(*this);
}

}  // namespace game
