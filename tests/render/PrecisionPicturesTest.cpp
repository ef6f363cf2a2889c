#include "engine/base/Time.h"
#include "engine/draw/Quality.h"
#include "engine/post/Graphics.h"
#include "tests/render/TownTest.h"

namespace game {
namespace {

class PrecisionPictures : public TownTest, public testing::WithParamInterface<int> {};

TEST_P(PrecisionPictures, HalfFloatsAreEnoughForColors) {
    Look(At(-6, 5, -6), At(-6, 1, 14));
    engine::Quality::SetLevel(GetParam());
    RunFrames(60);  // until the ground is baked
    engine::Time::SetScale(0);
    const auto [exact, half] = Pictures::ShootPair("half-floats-" + std::to_string(GetParam()), [] {
        // With a new window all shaders are compiled anew.
        engine::Window::Close();
        engine::Window::Open({.title = "test",
                              .width = 960,
                              .height = 540,
                              .offscreen = true,
                              .waitForDisplay = false});
        engine::GraphicsFeatures features = engine::Graphics::Features();
        features.halfFloats = true;
        engine::Graphics::OverrideFeatures(features);
        RunFrames(60);
    });
    float largest = 0;
    float sum = 0;
    for (int i = 0; i < 96 * 54; ++i) {
        const float difference = engine::Difference(exact.At(i % 96 * 10, i / 96 * 10),
                                                    half.At(i % 96 * 10, i / 96 * 10));
        sum += difference;
        largest = std::max(largest, difference);
    }
    EXPECT_LT(sum / (96 * 54), 0.004f);
    EXPECT_LT(largest, 0.12f);
}

INSTANTIATE_TEST_SUITE_P(Quality, PrecisionPictures, testing::Values(0, 1, 2));

}  // namespace
}  // namespace game
