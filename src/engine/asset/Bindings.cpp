#include "engine/asset/Bindings.h"

#include "engine/asset/Asset.h"
#include "engine/asset/Bundle.h"
#include "engine/lua/Describe.h"

namespace engine {

namespace {

Object* Load(Bundle& bundle, std::string_view name) { return bundle.Load(name); }

}  // namespace

void DescribeAssets() {
    Describe<Asset>("Asset").Property<&Asset::Name>("name");
    Describe<TextAsset>("TextAsset").Extends<Asset>().Property<&TextAsset::Bytes>("bytes");
    Describe<Bundle>("Bundle")
        .Static<&Bundle::OpenFile>("OpenFile")
        .Static<&Bundle::Find>("Find")
        .Method<&Load>("Load")
        .Method<&Bundle::Names>("Names")
        .Method<&Bundle::Unload>("Unload", false);
}

}  // namespace engine
