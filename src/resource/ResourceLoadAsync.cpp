/*
 * Builds the address of a file below Resources/ and hands it to the stepped bundle loader. The
 * callback gets the file name as the caller gave it, not the address; an empty callback is
 * skipped.
 */
#include "resource/ResourceLoadAsync.h"

#include <utility>

#include "core/AppConst.h"
#include "resource/ResourceManager.h"

namespace game {

void ResourceLoadAsync::Load(const std::string& filename, OnResourceLoadCallBack callback) {
    const std::string address =
        AppConst::GetWWWLoadPath(AppConst::streamingPath() + "Resources/" + filename, true);
    const auto loaded = ResourceManager::LoadComp::Closure(
        [filename, call = std::move(callback)](engine::Object* asset, int) {
            if (call) call(filename, asset);
        });
    ResourceManager::Instance().StepLoadBundle(address, loaded, 0, false, true);
}

}  // namespace game
