#include <gtest/gtest.h>

#include "engine/asset/Bindings.h"
#include "engine/asset/Bundle.h"
#include "engine/base/Time.h"
#include "engine/draw/AssetKinds.h"
#include "engine/draw/Bindings.h"
#include "engine/input/Bindings.h"
#include "engine/scene/Bindings.h"
#include "engine/system/Bindings.h"

// Tests run on the fixed clock: a frame takes as long as they say, and nothing sleeps.
int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    engine::Time::Start(1.0f / 64);
    engine::DescribeScene();
    engine::DescribeInput();
    engine::DescribeSystem();
    engine::DescribeAssets();
    engine::RegisterAssetKinds();
    engine::DescribeDraw();
    engine::RegisterDrawKinds();
    return RUN_ALL_TESTS();
}
