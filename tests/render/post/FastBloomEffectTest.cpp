#include <gtest/gtest.h>

#include "engine/draw/Light.h"
#include "render/post/FastBloomEffect.h"
#include "tests/control/PlayerTest.h"

namespace game {
namespace {

struct FastBloomEffectTest : PlayerTest {};

TEST_F(FastBloomEffectTest, SetsThePlayersLightAlsoAfterALargeWindow) {
    const auto& light = Hero()->Owner().Add<engine::Light>();  // found before any lamp
    engine::SceneObject& camera = engine::SceneObject::Create("Camera");
    auto& bloom = camera.Add<FastBloomEffect>();
    bloom.lightIntensity0 = 0.25f;
    bloom.lightIntensity1 = 0.75f;
    const auto follows = [&] {
        for (const bool isOn : {true, false}) {
            bloom.SetEnabled(isOn);
            RunSeconds(0.2f);
            if (light.intensity != (isOn ? 0.75f : 0.25f)) return false;
        }
        return true;
    };
    EXPECT_TRUE(follows());
    camera.SetActive(false);
    RunSeconds(0.5f);
    camera.SetActive(true);
    EXPECT_TRUE(follows());
    engine::DestroyNow(&camera);
    RunSeconds(0.2f);
}

}  // namespace
}  // namespace game
