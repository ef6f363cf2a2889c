// Takes any bytes for a bundle and for a template. As a test it reads the files in assets/; to
// search for more, build with -DSANITIZE=address,undefined,fuzzer-no-link and run
//     fuzz_assets <a new folder> tests/fuzz/assets
#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/anim/Animated.h"
#include "engine/anim/AssetKinds.h"
#include "engine/anim/Bindings.h"
#include "engine/asset/Bundle.h"
#include "engine/asset/Template.h"
#include "engine/base/Log.h"
#include "engine/draw/Bindings.h"
#include "engine/draw/assets/AssetKinds.h"
#include "engine/draw/assets/Texture.h"
#include "engine/lua/Describe.h"
#include "engine/scene/Bindings.h"
#include "engine/scene/SceneObject.h"

namespace engine {
namespace {

struct Record {
    std::string text;
    Handle<Object> object;
    Value any;
};

class Part : public Component {
public:
    std::vector<Record> records;
    Vector3 vector{0};
    std::int16_t number = 0;
};

bool Prepare() {
    DescribeScene();
    RegisterAssetKinds();
    DescribeDraw();
    RegisterDrawKinds();
    DescribeAnim();
    RegisterAnimKinds();
    Describe<Record>("Record")
        .Field<&Record::text>("text")
        .Field<&Record::object>("object")
        .Field<&Record::any>("any");
    Describe<Part>("Part")
        .Field<&Part::records>("records")
        .Field<&Part::vector>("vector")
        .Field<&Part::number>("number");
    return true;
}

void Read(std::string_view bytes) {
    const SharedBytes file = std::string(bytes);
    for (const bool isPrepared : {false, true}) {
        Bundle::Ready ready = isPrepared ? Bundle::Prepare(file) : Bundle::Ready();
        Bundle* bundle = Bundle::OpenMemory(file, "bundle", std::move(ready));
        if (bundle == nullptr) continue;
        for (const std::string& name : bundle->Names()) {
            Object* asset = bundle->Load(name);
            if (const auto* image = dynamic_cast<const Texture*>(asset)) image->Pixels();
            auto* model = dynamic_cast<SceneObject*>(asset);
            if (model == nullptr) continue;
            SceneObject& copy = Instantiate(*model);
            Animated::RunFrame();
            DestroyNow(&copy);
        }
        bundle->Unload(true);
    }
    if (SceneObject* made = ParseTemplate(bytes, "template")) {
        DestroyNow(&Instantiate(*made));
        DestroyNow(made);
    }
    DeletePending();
}

}  // namespace
}  // namespace engine

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    [[maybe_unused]] static const bool isPrepared = engine::Prepare();
    const engine::LogCapture log;
    engine::Read({reinterpret_cast<const char*>(data), size});
    return 0;
}
