#include "engine/Bindings.h"

#include "engine/asset/Bindings.h"
#include "engine/asset/Bundle.h"
#include "engine/draw/AssetKinds.h"
#include "engine/draw/Bindings.h"
#include "engine/input/Bindings.h"
#include "engine/scene/Bindings.h"
#include "engine/system/Bindings.h"

namespace engine {

void DescribeEngine() {
    DescribeScene();
    DescribeAssets();
    DescribeInput();
    DescribeSystem();
    DescribeDraw();

    RegisterAssetKinds();
    RegisterDrawKinds();
}

}  // namespace engine
