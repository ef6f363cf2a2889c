#include "engine/physics/MeshCollider.h"
#include "engine/scene/World.h"
#include "render/environment/Ripple.h"
#include "render/environment/Water.h"
#include "resource/bundles/ResourceManager.h"
#include "tests/render/TownTest.h"
#include "world/scene/WaterData.h"
#include "world/terrain/LODTerrain.h"

namespace game {
namespace {

using namespace engine;

class EnvironmentPictures : public TownTest {
protected:
    EnvironmentPictures() : TownTest(960, 540, "pier") {}

    template <class T>
    static T* Load(const std::string& path) {
        return ResourceManager::Instance().LoadBundle<T>("ResFile/" + path, true, false);
    }
};

TEST_F(EnvironmentPictures, WaterWithRipples) {
    // The lake is drained, and its shore is made something that the depth can be measured against.
    const auto lake = World::All<Water>();
    ASSERT_FALSE(lake.empty());
    const Vector3 middle(At(0, 0, 0).x, lake[0]->GetTransform().Position().y, At(0, 0, 0).z);
    for (const auto& water : lake) water->Owner().SetActive(false);
    for (const auto& tile : World::All<LODTerrain>())
        tile->Owner().Add<MeshCollider>().SetMesh(tile->mesh.get());
    Look(At(-7, 4, -9), At(0, 0, 4));
    Eye().fieldOfView = 48;
    const auto [off, on] = Pictures::ShootPair("water", [&] {
        const auto record = std::make_shared<WaterData>();
        record->height = middle.y;
        record->waterVisibleDepth = 0.45f;
        record->waveScale = 0.03f;
        record->horizonColor = Rgb(0x8E88CC);
        record->bumpMap = Load<Texture>("Textures/Water/waves");
        record->colorControlMap = Load<Texture>("Textures/Water/colors");
        Water& water = Water::CreateWaterGameObject(record);
        water.GetTransform().SetPosition(middle);
        water.UpdateDepthMap();
        for (int step = 2; step >= 0; --step) {
            const float behind = 0.3f * static_cast<float>(step);
            Ripple::CreateRippleGameObject(middle + Vector3(behind * 0.4f - 3, 0, behind - 2));
            SkipFrames(step > 0 ? 10 : 3);
        }
    });
    const Vector3 deep = middle + Vector3(-5, 0, -1);
    const Vector3 dry = At(1, 0, 14);
    EXPECT_GT(on.At(Eye(), deep).b, on.At(Eye(), deep).r + 0.15f);
    EXPECT_LT(off.At(Eye(), deep).b, off.At(Eye(), deep).r + 0.05f);
    EXPECT_LT(Difference(on.At(Eye(), dry), off.At(Eye(), dry)), 0.08f);
}

TEST_F(EnvironmentPictures, Rain) {
    RenderSettings& settings = RenderSettings::Current();
    settings.ambientLight = Rgb(0x8694BC);
    settings.ambientEquator = Rgb(0x747C9C);
    settings.fog = true;
    settings.fogMode = FogMode::Exponential;
    settings.fogDensity = 0.018f;
    settings.fogColor = Rgb(0x5E6C88);
    settings.sky->SetColor("_TopColor", Rgb(0x2C3650));
    settings.bakedSun->intensity = 0.05f;
    Hero().GetTransform().SetEulerDegrees({0, 200, 0});
    Look(At(-0.8f, 2.1f, -5.2f), At(0, 1.3f, 2.4f));
    const auto [off, on] = Pictures::ShootPair("rain", [&] {
        Instantiate(*Load<SceneObject>("Effect/Weather/Rain"), At(0, 0, 2.4f), kNoRotation);
        RunFrames(3);
    });
    // Streaks before the sky, and splashes on the ground.
    for (const int bottom : {440, 0}) {
        int brightened = 0;
        for (int y = bottom; y < bottom + 100; ++y) {
            for (int x = 0; x < 960; ++x)
                brightened += Brightness(on.At(x, y)) > Brightness(off.At(x, y)) + 0.05f;
        }
        EXPECT_GT(brightened, 500) << bottom;
        EXPECT_LT(brightened, 30000) << bottom;
    }
}

}  // namespace
}  // namespace game
