/*
 * Waits for the bundles of a scene and then takes results out of the first one. Load requests each
 * bundle through the AssetLibrary and counts those that are there; dependLoaded counts the rest as
 * they arrive. When the count reaches the number of bundles, CheckLoadedComplate notifies the
 * asset. The getters look up a name in the first bundle and keep what they find or decode for
 * later calls.
 */
#include "world/assets/AssetBundleLoader.h"

#include <algorithm>
#include <array>

#include "core/util/Debuger.h"
#include "engine/asset/Bundle.h"
#include "engine/base/Text.h"
#include "engine/draw/assets/Texture.h"
#include "world/assets/AssetLibrary.h"
#include "world/scene/GameScene.h"
#include "world/terrain/LODTerrain.h"

namespace game {

namespace {

constexpr const char* kRoot = "assets/resources/";

struct FileKind {
    const char* pathPart;
    const char* extension;
};
// In the order of `GetResType`.
constexpr std::array<FileKind, 4> kFileKinds{
    {{"terraindata", ".bytes"}, {"splats", ".png"}, {"terrain", ".tga"}, {"/lightmap/", ".exr"}}};

}  // namespace

void AssetBundleLoader::Load() {
    if (const auto* files = AssetLibrary::FindDepends(asset.assetPath)) {
        for (const std::string& file : *files) {
            dependencies_.push_back(
                AssetLibrary::Load(file, AssetType::AssetBundle, LoadType::Type_WWW));
        }
    }
    // Without bundles both counts are zero, so the check at the end passes at once and the asset
    // counts as loaded with null results.
    if (dependencies_.empty()) Debuger::LogError("No scene bundle holds " + asset.assetPath);
    // Listeners are attached after all requests are made, so dependencies_ has its final size
    // before a late arrival is compared with it.
    for (const auto& dependency : dependencies_) {
        if (dependency->loaded()) {
            ++loadedCount_;
        } else {
            dependency->loadedListener =
                Asset::LoadedListener::To<&AssetBundleLoader::dependLoaded>(this);
        }
    }
    CheckLoadedComplate();
}

void AssetBundleLoader::dependLoaded(Asset&) {
    ++loadedCount_;
    CheckLoadedComplate();
}

void AssetBundleLoader::CheckLoadedComplate() {
    if (loadedCount_ != dependencies_.size()) return;
    // Decodes the scene before the listeners run, so that they find it ready.
    if (asset.type == AssetType::GameScene) scene();
    asset.NotifyLoaded();
}

bool AssetBundleLoader::loaded() const {
    return std::ranges::all_of(dependencies_, &Asset::loaded);
}

engine::Object* AssetBundleLoader::LoadFromMainBundle(const std::string& name) const {
    engine::Bundle* bundle = dependencies_.empty() ? nullptr : dependencies_[0]->assetBundle();
    return bundle != nullptr ? bundle->Load(name) : nullptr;
}

// A path such as Scenes/7/Map is looked up as assets/resources/scenes/7/map.bytes.
std::optional<std::string_view> AssetBundleLoader::File() const {
    const auto* file = dynamic_cast<engine::TextAsset*>(
        LoadFromMainBundle(kRoot + engine::Lowered(asset.assetPath) + ".bytes"));
    return file != nullptr ? std::optional(file->Bytes()) : std::nullopt;
}

GameScene* AssetBundleLoader::scene() {
    const auto self = asset.shared_from_this();  // a scene that fails empties the library
    if (const auto file = scene_ ? std::nullopt : File()) {
        DecodeScene(*file, /*loadFromAssetBund=*/true);
    }
    return scene_.get();
}

std::shared_ptr<Region> AssetBundleLoader::region() {
    if (const auto file = region_ ? std::nullopt : File()) DecodeRegion(*file);
    return region_;
}

LODTerrain* AssetBundleLoader::terrain() {
    if (const auto file = terrain_ ? std::nullopt : File()) DecodeTerrain(*file);
    return terrain_.get();
}

std::shared_ptr<const std::string> AssetBundleLoader::byteArray() {
    if (const auto file = byteArray_ ? std::nullopt : File()) {
        byteArray_ = std::make_shared<const std::string>(*file);
    }
    return byteArray_;
}

engine::Texture* AssetBundleLoader::texture() {
    if (texture_) return texture_.get();
    std::string name = engine::Lowered(asset.assetPath);
    // Textures/Terrain/Grass is kind 3 and becomes assets/resources/textures/terrain/grass.tga; a
    // path of kind 0 is looked up in lower case, without root or extension.
    if (const int kind = GetResType(name); kind > 0) {
        name = kRoot + name + kFileKinds.at(static_cast<std::size_t>(kind - 1)).extension;
    }
    texture_ = dynamic_cast<engine::Texture*>(LoadFromMainBundle(name));
    return texture_.get();
}

int AssetBundleLoader::GetResType(std::string_view strFilePath) {
    const std::string path = engine::Lowered(strFilePath);
    // The first match wins, so terraindata has to stand before terrain, which it contains.
    for (std::size_t i = 0; i < kFileKinds.size(); ++i) {
        if (path.find(kFileKinds[i].pathPart) != std::string::npos) return static_cast<int>(i) + 1;
    }
    return 0;
}

}  // namespace game
