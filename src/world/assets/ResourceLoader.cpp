/*
 * Loads an asset from the game's own bundles, either inside the call or over several frames. Both
 * ways end in OnAssetLoaded, which stores the loaded object as source_ and calls the listeners. A
 * texture or game object is that source itself, while scenes, regions, terrains, models and raw
 * bytes are decoded from a text file when first asked for. ConsumeFile destroys that file after
 * use, so it can be decoded just once. Models take longer: a parser finishes them and the asset is
 * notified a second time.
 */
#include "world/assets/ResourceLoader.h"

#include <exception>
#include <utility>

#include "core/config/AppConst.h"
#include "core/events/DataPacketPool.h"
#include "core/util/Debuger.h"
#include "engine/base/Log.h"
#include "engine/draw/assets/Texture.h"
#include "engine/scene/SceneObject.h"
#include "resource/bundles/ResLoadDataManager.h"
#include "resource/bundles/ResourceManager.h"
#include "world/assets/AssetLibrary.h"
#include "world/assets/BinaryReader.h"
#include "world/assets/models/MeshParser.h"
#include "world/assets/models/SkinnedMeshParser.h"
#include "world/map/GameMapManager.h"
#include "world/scene/GameScene.h"
#include "world/terrain/LODTerrain.h"

namespace game {

namespace {

constexpr int kModelFrameLimit = 30;

engine::Object* LoadNow(const std::string& path) {
    const engine::LogPlace place(path);  // an image that cannot be decoded knows only its name
    return ResourceManager::Instance().LoadBundle(path);
}

/// For what arrives after its scene has ended, which could not unload it while it was on its way.
void UnloadIfUnwanted(const std::string& path) {
    const std::string bundle = path + AppConst::ExtName;
    // The path may have been asked for again meanwhile, and then its bundle is still needed.
    if (AssetLibrary::getBundle().GetAsset(path) || ResourceManager::Instance().IsAwaited(bundle))
        return;
    ResLoadDataManager::Instance().Unload(BundlePath(bundle), /*unloadRelyRes=*/true);
}

}  // namespace

void ResourceLoader::Load() {
    const int packet = DataPacketPool::newDataPacket();
    const GameMapManager* maps = GameMapManager::Instance();
    // Loads inside the call for Type_Auto, while no map has finished loading, and when
    // specifiedView is set.
    if (!IsAsync || maps == nullptr || !maps->mLoadMapFinish || GameMapManager::specifiedView) {
        OnAssetLoaded(LoadNow(asset.assetPath), packet);
        return;
    }
    // The loader may be destroyed before the object arrives, so the closure holds a handle and its
    // own copy of the path.
    const auto arrived =
        ResourceManager::LoadComp::Closure([loader = engine::Handle(this), path = asset.assetPath](
                                               engine::Object* obj, int dataPacketIdx) {
            if (loader) {
                loader->OnAssetLoaded(obj, dataPacketIdx);
            } else {
                DataPacketPool::destroyDataPacket(dataPacketIdx);
                UnloadIfUnwanted(path);
            }
        });
    if (!ResourceManager::Instance().StepLoadBundle(asset.assetPath, arrived, packet)) {
        DataPacketPool::destroyDataPacket(packet);
    }
}

void ResourceLoader::OnAssetLoaded(engine::Object* obj, int dataPacketIdx) {
    DataPacketPool::destroyDataPacket(dataPacketIdx);
    // State is set before the listeners run, so their calls to the getters find the object; a null
    // object counts as loaded too.
    source_ = obj;
    isLoaded_ = true;
    asset.NotifyLoaded();
}

void ResourceLoader::Release() {
    source_ = nullptr;
    DropResults();
}

engine::SceneObject* ResourceLoader::gameObject() {
    if (asset.type != AssetType::Prefab && asset.type != AssetType::GameObject) return nullptr;
    return dynamic_cast<engine::SceneObject*>(source_.get());
}

engine::Texture* ResourceLoader::texture() {
    if (asset.type != AssetType::Texture2D) return nullptr;
    return dynamic_cast<engine::Texture*>(source_.get());
}

// Returns false when the source is not a text file, and true when there was one, even if decoding
// failed; that failure is logged, not thrown. The bytes die with the file, so decode has to copy
// whatever it keeps.
template <class F>
bool ResourceLoader::ConsumeFile(std::string_view failure, const F& decode) {
    const engine::Handle file = dynamic_cast<engine::TextAsset*>(source_.get());
    if (!file) return false;
    // Cleared first, so a getter called during decoding does not consume the file again.
    source_ = nullptr;
    try {
        decode(file->Bytes());
    } catch (const std::exception& error) {
        Debuger::LogErrorFormat("{}{} {}", failure, asset.assetPath, error.what());
    }
    engine::DestroyNow(file.get());
    return true;
}

GameScene* ResourceLoader::scene() {
    if (asset.type != AssetType::GameScene || scene_) return scene_.get();
    const auto self = asset.shared_from_this();  // a scene that fails empties the library
    // False means that there was no text file; a damaged one has been logged by ConsumeFile
    // already.
    if (!ConsumeFile("场景文件读取失败,请检查场景文件是否损坏。文件:",
                     [&](std::string_view bytes) { DecodeScene(bytes); })) {
        Debuger::LogError("场景文件丢失 : " + asset.assetPath);
    }
    return scene_.get();
}

std::shared_ptr<Region> ResourceLoader::region() {
    if (asset.type == AssetType::Region && !region_) {
        ConsumeFile("Damaged region file: ", [&](std::string_view bytes) { DecodeRegion(bytes); });
    }
    return region_;
}

LODTerrain* ResourceLoader::terrain() {
    if (asset.type == AssetType::Terrain && !terrain_) {
        ConsumeFile("Damaged terrain file: ",
                    [&](std::string_view bytes) { DecodeTerrain(bytes); });
    }
    return terrain_.get();
}

std::shared_ptr<const std::string> ResourceLoader::byteArray() {
    if (!byteArray_) {
        ConsumeFile({}, [&](std::string_view bytes) {
            byteArray_ = std::make_shared<const std::string>(bytes);
        });
        // Also drops a source that is not a text file, after which texture and gameObject return
        // null.
        source_ = nullptr;
    }
    return byteArray_;
}

engine::SceneObject* ResourceLoader::model() {
    // Once a parser exists the stream is used up, so later calls just return model_, which is null
    // until parsing completes.
    if (asset.type != AssetType::Model || parser_) return model_.get();
    ConsumeFile("Damaged model stream: ", [&](std::string_view bytes) {
        using Listener = ParserBase::ParseCompleteListener;
        const std::string header = BinaryReader(bytes).ReadString();
        if (header == SkinnedMeshParser::kHeader) {
            parser_ = std::make_shared<SkinnedMeshParser>();
            parser_->parseCompleteListener =
                Listener::To<&ResourceLoader::OnSkeletonModelParseComplate>(this);
        } else if (header == MeshParser::kHeader) {
            parser_ = std::make_shared<MeshParser>();
            parser_->parseCompleteListener =
                Listener::To<&ResourceLoader::OnModelParseComplate>(this);
        } else {
            // An unknown header leaves parser_ null, yet the file is still consumed.
            return;
        }
        parser_->name = asset.assetPath;
        // The parser gets its own copy, header included, because the file is destroyed as soon as
        // this function returns.
        parser_->ParseAsync(std::string(bytes), kModelFrameLimit);
    });
    return model_.get();
}

void ResourceLoader::OnModelParseComplate(ParserBase& parser) {
    // Set before NotifyLoaded, so that the listeners find the model this time.
    model_ = parser.go;
    parser.parseCompleteListener = nullptr;
    isLoaded_ = true;
    asset.NotifyLoaded();
}

}  // namespace game
