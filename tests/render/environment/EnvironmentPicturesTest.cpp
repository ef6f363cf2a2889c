#include <glm/geometric.hpp>

#include "core/config/GameLayer.h"
#include "engine/physics/MeshCollider.h"
#include "render/environment/Ripple.h"
#include "render/environment/Water.h"
#include "resource/bundles/ResourceManager.h"
#include "tests/render/ArrivalTest.h"
#include "world/scene/WaterData.h"

namespace game {
namespace {

using namespace engine;

class EnvironmentPictures : public ArrivalTest {
protected:
    static constexpr Vector3 kPond{0, 0, -3.5f};

    template <class T>
    static T* Load(const std::string& path) {
        return ResourceManager::Instance().LoadBundle<T>("ResFile/" + path, true, false);
    }

    /// Makes a sandy hollow in the clearing's ground.
    static void DigPond() {
        const auto depthAt = [](Vector3 at) {
            const Vector2 way(at.x - kPond.x, (at.z - kPond.z) * 1.3f);
            const float rim = 5.4f + 0.7f * std::sin(std::atan2(way.y, way.x) * 3 + 1);
            return 0.65f * glm::smoothstep(rim, rim * 0.35f, glm::length(way));
        };
        for (const auto& part : Place("Clearing").AllInChildren<MeshRenderer>()) {
            const std::string& name = part->Owner().Name();
            if (!name.starts_with("Ground") && !name.starts_with("Slabs")) {
                if (depthAt(part->WorldBounds().center) > 0.05f) part->Owner().SetActive(false);
                continue;
            }
            Mesh& mesh = *part->Owner().Get<MeshFilter>()->mesh;
            for (std::size_t i = 0; i < mesh.vertices.size(); ++i) {
                const float depth = depthAt(part->GetTransform().ToWorld(mesh.vertices[i]));
                mesh.vertices[i].y -= depth;
                Color& color = mesh.colors[i];
                const Vector3 sand =
                    Lerp({color.r, color.g, color.b}, {0.78f, 0.7f, 0.5f}, depth * 8);
                color = {sand.r, sand.g, sand.b, 1};
            }
            mesh.Apply();
            part->Owner().SetLayer(GameLayer::Layer_Ground);
            part->Owner().Add<MeshCollider>().SetMesh(&mesh);
        }
    }
};

TEST_F(EnvironmentPictures, WaterWithRipples) {
    DigPond();
    Hero().GetTransform().SetPosition({0.4f, -0.62f, -3});
    Hero().GetTransform().SetEulerDegrees({0, 205, 0});
    Look({-1.2f, 2.6f, -10}, {0.2f, 0.3f, -1.5f});
    Eye().fieldOfView = 48;
    const auto [off, on] = Pictures::ShootPair("water", [&] {
        const auto record = std::make_shared<WaterData>();
        record->height = -0.14f;
        record->waterVisibleDepth = 0.45f;
        record->waveScale = 0.03f;
        record->horizonColor = Rgb(0x8E88CC);
        record->bumpMap = Load<Texture>("Textures/Water/waves");
        record->colorControlMap = Load<Texture>("Textures/Water/colors");
        Water& water = Water::CreateWaterGameObject(record);
        water.GetTransform().SetPosition({kPond.x, record->height, kPond.z});
        water.UpdateDepthMap();
        for (int step = 2; step >= 0; --step) {
            const float behind = 0.3f * static_cast<float>(step);
            Ripple::CreateRippleGameObject({0.4f + behind * 0.4f, record->height, -3 + behind});
            SkipFrames(step > 0 ? 10 : 3);
        }
    });
    const Vector3 deep(-1.8f, -0.2f, -4);
    const Vector3 dry(5, 0, 4);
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
    Place("Sun").Get<Light>()->intensity = 0.05f;
    Hero().GetTransform().SetEulerDegrees({0, 200, 0});
    Look({-0.8f, 2.1f, -7.6f}, {0, 1.3f, 0});
    const auto [off, on] = Pictures::ShootPair("rain", [&] {
        Instantiate(*Load<SceneObject>("Effect/Weather/Rain"));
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
