#include "tests/engine/draw/DuskScene.h"

namespace engine {
namespace {

using LightPictures = DuskScene;

TEST_F(LightPictures, DistanceFog) {
    RenderSettings::Current().fog = false;
    const auto [off, on] = ShootPair("fog-linear", [] { RenderSettings::Current().fog = true; });
    const Vector3 keep(2, 35, 94);
    EXPECT_GT(Difference(off.At(*eye, keep), on.At(*eye, keep)), 0.1f);
}

}  // namespace
}  // namespace engine
