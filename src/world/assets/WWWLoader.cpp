#include "world/assets/WWWLoader.h"

#include "core/frame/Main.h"
#include "engine/asset/Bundle.h"
#include "engine/draw/assets/Texture.h"
#include "engine/system/WebRequest.h"
#include "world/assets/Asset.h"

namespace game {

bool WWWLoader::loaded() const { return source_ && source_->IsDone(); }

bool WWWLoader::HasAnswer() const { return loaded() && source_->Answer().error.empty(); }

void WWWLoader::Load() { Main::Instance().StartRoutine(wwwLoad(this)); }

engine::Routine WWWLoader::wwwLoad(engine::Handle<WWWLoader> loader) {
    const std::string& path = loader->asset.assetPath;
    const auto request = engine::WebRequest::Start(
        engine::WebCall::Get(path.starts_with('/') ? "file://" + path : path));
    loader->source_ = request;
    co_await request->Done();
    if (loader) loader->asset.NotifyLoaded();
}

engine::Bundle* WWWLoader::assetBundle() {
    if (!assetBundle_ && HasAnswer()) {
        assetBundle_ = engine::Bundle::OpenMemory(source_->Answer().bytes, asset.assetPath);
    }
    return assetBundle_.get();
}

engine::Texture* WWWLoader::texture() {
    if (!texture_ && HasAnswer()) {
        texture_ = engine::Texture::FromImage(asset.assetPath, source_->Answer().bytes);
    }
    return texture_.get();
}

void WWWLoader::Release() {
    source_ = nullptr;
    if (assetBundle_) assetBundle_->Unload(/*destroyLoaded=*/true);
    DropResults();
}

}  // namespace game
