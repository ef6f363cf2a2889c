/*
 * Fetches a script's bundle, turns its asset into plain text and releases the bundle.
 */
#include "script/lua/PackageText.h"

#include "core/util/FileDecrypt.h"
#include "engine/asset/Asset.h"
#include "resource/bundles/ResLoadDataManager.h"
#include "resource/bundles/ResourceManager.h"

namespace game {

std::optional<std::string> PackageText::Load(const std::string& path) {
    std::optional<std::string> text = Read(
        ResourceManager::Instance().LoadBundle(path, /*isHotRes=*/true, /*isCompUnload=*/false));
    // Done whether or not a text was found. The result is a string of its own and does not need
    // the bundle any more.
    Unload(path);
    return text;
}

std::optional<std::string> PackageText::Read(const engine::Object* asset) {
    const auto* text = dynamic_cast<const engine::TextAsset*>(asset);
    // The cast also gives null for a null asset.
    if (text == nullptr) return std::nullopt;
    return FileDecrypt::DecryptForChat(text->Bytes());
}

void PackageText::Unload(const std::string& path) {
    ResLoadDataManager::Instance().Unload(BundlePath::Of(path), true);
}

}  // namespace game
