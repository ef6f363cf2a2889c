#include "resource/bundles/InternalResManager.h"

#include <algorithm>
#include <utility>

#include "core/config/AppConst.h"
#include "core/util/Debuger.h"
#include "core/util/QFileUtils.h"
#include "engine/system/Address.h"
#include "engine/system/Device.h"
#include "resource/bundles/BundleFile.h"
#include "resource/bundles/ResLoadDataManager.h"
#include "resource/bundles/ResourceManager.h"

namespace game {

namespace {

std::string PackagedFile(const std::string& bundlePath) {
    return engine::Device::DataPath() + "/" + bundlePath;
}

}  // namespace

InternalResManager::Place InternalResManager::PlaceOf(const std::string& path, int layer) {
    std::string bundlePath = path;
    std::ranges::replace(bundlePath, '\\', '/');
    const std::string assetName = ResourceManager::GetObjName(bundlePath);
    for (; layer > 0; --layer) bundlePath = ResourceManager::GetDirName(bundlePath);
    return {bundlePath + AppConst::ExtName, assetName};
}

engine::Object* InternalResManager::LoadBundle(const std::string& path, int layer,
                                               bool onlyLoadBundle, bool isCompUnload) {
    const auto [bundlePath, assetName] = PlaceOf(path, layer);
    const std::string& key = Open(bundlePath);

    auto& registry = ResLoadDataManager::Instance();
    mDicBundle_.insert(key);
    if (onlyLoadBundle) return nullptr;
    engine::Object* object = registry.GetObject(key, assetName);
    if (isCompUnload) registry.Unload(BundlePath(key), false);
    return object;
}

void InternalResManager::StepLoadBundle(const std::string& path, int layer,
                                        engine::Delegate<void(engine::Object*)> done) {
    const auto [bundlePath, assetName] = PlaceOf(path, layer);
    // A damaged copy is not open yet, and the package takes its place.
    const auto isRead = [=, this](engine::Object* asset, int) {
        done(asset != nullptr
                 ? asset
                 : LoadBundle(path, layer, /*onlyLoadBundle=*/false, /*isCompUnload=*/false));
    };
    const std::string& key = GetInternalResPath(bundlePath);
    mDicBundle_.insert(key);
    ResourceManager::Instance().StepLoadAsset(key, assetName,
                                              ResourceManager::LoadComp::Closure(isRead), 0,
                                              /*isHotRes=*/false, /*isCompUnload=*/false);
}

const std::string& InternalResManager::Open(const std::string& bundlePath) {
    auto& registry = ResLoadDataManager::Instance();
    std::string& key = GetInternalResPath(bundlePath);
    if (registry.HasBundle(key)) return key;
    engine::Bundle* bundle = BundleFile::Named(key).Open();
    const std::string packaged = PackagedFile(bundlePath);
    if (bundle == nullptr && key != packaged) {
        Debuger::LogErrorFormat("{0} is damaged, so {1} is used", key, packaged);
        key = packaged;
        bundle = BundleFile::Named(key).Open();
    }
    registry.AddBundle(key, bundle);
    return key;
}

std::string& InternalResManager::GetInternalResPath(const std::string& bundlePath) {
    const auto [entry, isNew] = dicInternalResPath_.try_emplace(bundlePath);
    if (!isNew) return entry->second;
    const std::string downloaded = AppConst::hotFixBundlePath() + bundlePath;
    const bool isThere = engine::IsPathInside(bundlePath) && QFileUtils::Exists(downloaded);
    return entry->second = isThere ? downloaded : PackagedFile(bundlePath);
}

void InternalResManager::SetDontUnload(const std::string& bundleResPath) {
    const BundlePath key(GetInternalResPath(bundleResPath + AppConst::ExtName));
    ResLoadDataManager::Instance().SetDontUnload(key, true);
}

void InternalResManager::Unload(const std::string& bundleResPath) {
    const BundlePath key(GetInternalResPath(bundleResPath + AppConst::ExtName));
    ResLoadDataManager::Instance().Unload(key, true);
}

void InternalResManager::UnloadAllBundle() {
    for (const std::string& key : std::exchange(mDicBundle_, {})) {
        ResLoadDataManager::Instance().Unload(BundlePath(key), true);
    }
}

}  // namespace game
