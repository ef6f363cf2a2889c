#include <glm/geometric.hpp>

#include "render/environment/PlayerLightControl.h"
#include "render/environment/SceneLightingSetting.h"
#include "tests/engine/draw/DrawingTest.h"

namespace game {
namespace {

using namespace engine;

class PlayerLight : public DrawingTest {
protected:
    PlayerLight() {
        sun = &SceneObject::Create("sun").Add<Light>();
        sun->kind = LightKind::Directional;
        sun->color = {0, 0, 0.8f, 0.5f};
        sun->SetEnabled(false);  // as in a loaded map
        RenderSettings::Current().ambientLight = {0, 0, 0, 1};
    }
    static Vector4 Published(const char* name) {
        const ShaderValue* value = Shader::Globals().Find(name);
        return value != nullptr ? AsVector(*value) : Vector4(-1);
    }

    Handle<Light> sun;
};

TEST_F(PlayerLight, LightsCharactersFromADisabledSunAndFollowsItOnlyWhenAsked) {
    Place(Mesh::Square(), &MakeMaterial("Corvane/Bumped Specular Point Light"), {0, 0, 1});
    auto& control = eye->Owner().Add<PlayerLightControl>();
    Engine::RunFrame();
    EXPECT_LT(Pixel(32, 32).b, 0.2f) << "it waits for its sun";

    control.sunLight = sun;
    Engine::RunFrame();
    EXPECT_GT(Pixel(32, 32).b, 0.6f);
    EXPECT_LT(glm::distance(Published("_mLightColor"), Vector4(0.68f, 0.68f, 0.8f, 1)), 1e-4f);
    EXPECT_GT(Published("_SecLightAdjust").z, 0.99f);

    sun->color = {0.5f, 0.5f, 0.5f, 1};  // grey has the hue of red
    Engine::RunFrame();
    EXPECT_FLOAT_EQ(Published("_mLightColor").b, 0.8f);
    control.mIsUpdate = true;
    Engine::RunFrame();
    EXPECT_LT(glm::distance(Published("_mLightColor"), Vector4(0.5f, 0.425f, 0.425f, 1)), 1e-4f);

    const Handle<SceneObject> node = control.newLight;
    const Handle<CommandBuffer> buffer = control.plcb->commandBuffer;
    Destroy(&eye->Owner());
    Engine::RunFrame();
    Engine::RunFrame();
    EXPECT_FALSE(node || buffer);
}

TEST_F(PlayerLight, NeedsACameraOnItsObject) {
    auto& control = SceneObject::Create().Add<PlayerLightControl>();
    control.sunLight = sun;
    Engine::RunFrame();
    EXPECT_EQ(control.mUpdateCount, 0);
}

TEST_F(PlayerLight, ARecordPutsTheLightBackButLeavesTheFogOff) {
    RenderSettings& settings = RenderSettings::Current();
    settings.fog = true;
    settings.fogDensity = 0.3f;
    settings.ambientGround = {1, 0, 0, 1};
    SceneLightingSetting record;
    record.Read();
    settings = {};
    settings.fog = true;
    record.Write();
    EXPECT_FALSE(settings.fog);
    EXPECT_EQ(settings.fogDensity, 0.3f);
    EXPECT_EQ(settings.ambientGround, Color(1, 0, 0, 1));
}

}  // namespace
}  // namespace game
