#include "resource/bundles/ResourceLoadAsync.h"

#include "core/config/AppConst.h"
#include "resource/bundles/ResourceManager.h"

namespace game {

namespace {

std::string AddressOf(const std::string& filename) {
    return AppConst::GetWWWLoadPath(AppConst::streamingPath() + "Resources/" + filename, true);
}

}  // namespace

engine::Object* ResourceLoadAsync::LoadNow(const std::string& filename) {
    return ResourceManager::Instance().LoadBundle(AddressOf(filename), /*isHotRes=*/false,
                                                  /*isCompUnload=*/true);
}

void ResourceLoadAsync::Load(const std::string& filename, OnResourceLoadCallBack callback,
                             AssetCallback assetcall, std::shared_ptr<VarStore> varStore) {
    const auto loaded = ResourceManager::LoadComp::Closure(
        [=](engine::Object* asset, int) { callback(filename, asset, assetcall, varStore); });
    ResourceManager::Instance().StepLoadBundle(AddressOf(filename), loaded, 0, /*isHotRes=*/false,
                                               /*isCompUnload=*/true);
}

}  // namespace game
