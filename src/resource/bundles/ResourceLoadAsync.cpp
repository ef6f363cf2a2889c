#include "resource/bundles/ResourceLoadAsync.h"

#include <utility>

#include "core/config/AppConst.h"
#include "resource/bundles/ResourceManager.h"

namespace game {

namespace {

std::string AddressOf(const std::string& filename) {
    return AppConst::GetWWWLoadPath(AppConst::streamingPath() + "Resources/" + filename, true);
}

}  // namespace

engine::Object* ResourceLoadAsync::LoadNow(const std::string& filename) {
    return ResourceManager::Instance().LoadBundle(AddressOf(filename), false, true);
}

void ResourceLoadAsync::Load(const std::string& filename, OnResourceLoadCallBack callback) {
    const auto loaded = ResourceManager::LoadComp::Closure(
        [filename, call = std::move(callback)](engine::Object* asset, int) {
            if (call) call(filename, asset);
        });
    ResourceManager::Instance().StepLoadBundle(AddressOf(filename), loaded, 0, false, true);
}

}  // namespace game
