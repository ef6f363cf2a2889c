/*
 * Describes assets, texts and bundles to scripts, with small wrappers where a script's call needs
 * a check or one plain signature.
 */
#include "engine/asset/Bindings.h"

#include "engine/asset/Asset.h"
#include "engine/asset/Bundle.h"
#include "engine/base/Log.h"
#include "engine/lua/Describe.h"
#include "engine/system/FileAccess.h"

namespace engine {

namespace {

Bundle* OpenFile(const std::string& path) {
    // A path that is not our own gets a log line and null before anything is read.
    if (FileAccess::IsOwn(path)) return Bundle::OpenFile(path);
    Log::Error(path + " lies outside the package and the data folder");
    return nullptr;
}

// `Bundle::Load` also has a template overload; this names the one that scripts get.
Object* Load(Bundle& bundle, std::string_view name) { return bundle.Load(name); }

}  // namespace

void DescribeAssets() {
    Describe<Asset>("Asset").Property<&Asset::Name>("name");
    Describe<TextAsset>("TextAsset").Extends<Asset>().Property<&TextAsset::Bytes>("bytes");
    Describe<Bundle>("Bundle")
        .Static<&OpenFile>("OpenFile")
        .Static<&Bundle::Find>("Find")
        .Method<&Load>("Load")
        .Method<&Bundle::Names>("Names")
        .Method<&Bundle::Unload>("Unload", false);
}

}  // namespace engine
