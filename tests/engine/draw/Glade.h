#pragma once

#include <algorithm>
#include <cmath>
#include <random>
#include <string>

#include "engine/draw/Light.h"
#include "tests/engine/draw/DrawingTest.h"
#include "tests/engine/draw/Shapes.h"

namespace engine {

inline Color Rgb(unsigned rgb, float alpha = 1) {
    const auto part = [&](int shift) { return static_cast<float>(rgb >> shift & 255) / 255; };
    return {part(16), part(8), part(0), alpha};
}

/// A house at a pond between wooded hills, under the noon sun: a scene to look at.
class Glade : public DrawingTest {
protected:
    Glade() : DrawingTest(1280, 720) {
        SceneObject& sun = SceneObject::Create("Sun");
        sun.GetTransform().SetEulerDegrees({42, 40, 0});
        Light& light = sun.Add<Light>();
        light.kind = LightKind::Directional;
        light.color = Rgb(0xFFF2D2);
        light.intensity = 0.75f;
        RenderSettings& settings = RenderSettings::Current();
        settings.ambientLight = Rgb(0x9BB2D0);
        settings.ambientEquator = Rgb(0x9A9896);
        settings.ambientGround = Rgb(0x7C7466);
        settings.sky = &MakeMaterial("Sky");
        settings.fog = true;
        settings.fogMode = FogMode::Linear;
        settings.fogStart = 25;
        settings.fogEnd = 260;
        settings.fogColor = Rgb(0xBFDDF2);
        eye->clearFlags = ClearFlags::Sky;
        Look(*eye, {3, 3, -10}, {-0.7f, 1.7f, 6});
    }

    static void Look(Camera& camera, Vector3 from, Vector3 to) {
        camera.GetTransform().SetPosition(from);
        camera.GetTransform().LookAt(to);
    }

    static Camera& AddCamera(Vector3 from, Vector3 to) {
        Camera& camera = SceneObject::Create("Camera").Add<Camera>();
        Look(camera, from, to);
        return camera;
    }

    void Build() {
        PlaceGround();
        PlaceTrees();
        Place(House(), &material_, {-6, 0, 6}, 205);
        Place(Wizard(), &material_, {-1.2f, 0, 0.5f}, 160);
    }

private:
    static float PathAt(float z) { return 3 * std::sin(z * 0.12f); }
    static Vector3 Pond() { return {9, -0.35f, 5}; }

    static float Height(float x, float z) {
        const float away = std::max(std::hypot(x, z) - 14, 0.0f);
        const float hills = away * away * 0.0035f +
                            std::sin(x * 0.11f) * std::cos(z * 0.13f) * std::min(away, 12.0f) / 4;
        const float pond = std::hypot(x - Pond().x, z - Pond().z) / 5;
        return hills - 1.4f * std::exp(-pond * pond * pond);
    }

    float Random(float from, float to) { return std::uniform_real_distribution(from, to)(random_); }

    void PlaceGround() {
        // The rows of squares follow the path.
        const auto point = [](int i, int j) {
            const float z = 2 * static_cast<float>(j);
            const float x = 2 * static_cast<float>(i) + PathAt(z) - 1;
            return Vector3(x, Height(x, z), z);
        };
        Shapes ground;
        for (int i = -50; i < 50; ++i) {
            for (int j = -15; j < 60; ++j) {
                const Vector3 corners[] = {point(i, j), point(i, j + 1), point(i + 1, j + 1),
                                           point(i + 1, j)};
                for (const int third : {1, 2}) {
                    const float low = corners[third].y;
                    Color color = i == 0 ? Rgb(0xC7A56C)
                                  : low < 0 && std::hypot(corners[0].x - Pond().x,
                                                          corners[0].z - Pond().z) < 8
                                      ? Rgb(0xCDBB83)
                                  : low > 9 ? Rgb(0x7E9C5E)
                                            : Rgb(0x82AE4C);
                    const float change = Random(0.96f, 1.04f);
                    color = {color.r * change, color.g * change, color.b * change, 1};
                    ground.Triangle(corners[0], corners[third], corners[third + 1], color);
                }
            }
        }
        Place(ground.Make("ground"), &material_, {});
        Place(Shapes().Turned({{6, 0}, {0, 0}}, 12, Rgb(0x4FA3C7)).Make("water"),
              &MakeMaterial("Transparent", {1, 1, 1, 0.75f}), Pond());
    }

    void PlaceTrees() {
        Mesh* const kinds[] = {
            &Shapes()
                 .Turned({{0.22f, 0}, {0.16f, 1.2f}}, 6, Rgb(0x7A5233))
                 .Turned({{0, 0.7f}, {1.25f, 0.9f}, {0, 2.6f}}, 7, Rgb(0x3B7648))
                 .At({}, 25)
                 .Turned({{0, 1.7f}, {1.0f, 1.9f}, {0, 3.4f}}, 7, Rgb(0x468551))
                 .At({}, 50)
                 .Turned({{0, 2.6f}, {0.7f, 2.8f}, {0, 4.2f}}, 7, Rgb(0x54955A))
                 .Make("pine"),
            &Shapes()
                 .Turned({{0.3f, 0}, {0.2f, 1.6f}}, 6, Rgb(0x80583A))
                 .Turned({{0, 1.2f}, {1.1f, 1.7f}, {1.45f, 2.5f}, {1, 3.4f}, {0, 3.8f}}, 8,
                         Rgb(0x8AAA3C))
                 .Make("oak"),
            &Shapes()
                 .Turned({{0.9f, -0.2f}, {0.8f, 0.4f}, {0.45f, 0.8f}, {0, 0.9f}}, 6, Rgb(0x9A9A94))
                 .Make("rock")};
        for (int i = 0; i < 420; ++i) {
            const float x = Random(-70, 70);
            const float z = Random(-15, 110);
            const int kind = std::max(ToInt(Random(-3, 3)), 0);
            if (std::hypot(x, z - 2) < 13 || std::abs(x - PathAt(z)) < 2.5f) continue;
            Place(*kinds[kind], &material_, {x, Height(x, z), z}, Random(0, 360),
                  Vector3(Random(0.8f, 1.5f)));
        }
    }

    static Mesh& House() {
        const Color wall = Rgb(0xEADBBD);
        const Color wood = Rgb(0x6E4A2E);
        const Color roof = Rgb(0xBE5138);
        Shapes house;
        house.Box({4, 0.4f, 5}, Rgb(0x8C8A86)).At({0, 0.4f, 0}).Box({3.6f, 2.2f, 4.6f}, wall);
        for (const float x : {-1.75f, 1.75f}) {
            for (const float z : {-2.25f, 2.25f})
                house.At({x, 0.4f, z}).Box({0.3f, 2.2f, 0.3f}, wood);
        }
        house.At({0, 0.4f, 2.3f}).Box({0.9f, 1.5f, 0.1f}, wood);
        for (const float x : {-1.1f, 1.1f})
            house.At({x, 1.2f, 2.3f}).Box({0.6f, 0.7f, 0.1f}, Rgb(0xFFE9A0));
        house.At({1, 3, -1}).Box({0.5f, 1.9f, 0.5f}, Rgb(0x9A8F88)).At({0, 2.4f, 0});
        for (const float side : {-1.0f, 1.0f}) {
            house.Face({2.3f * side, 0, -2.7f * side}, {0, 2, -2.7f * side}, {0, 2, 2.7f * side},
                       {2.3f * side, 0, 2.7f * side}, roof);
            house.Face({2.3f * side, 0, 2.7f * side}, {0, 1.9f, 2.7f * side},
                       {0, 1.9f, -2.7f * side}, {2.3f * side, 0, -2.7f * side}, wood);
            house.Triangle({1.8f * side, 0.2f, 2.3f * side}, {0, 1.75f, 2.3f * side},
                           {-1.8f * side, 0.2f, 2.3f * side}, wall);
        }
        return house.Make("house");
    }

    static Mesh& Wizard() {
        const Color cloth = Rgb(0x4B5BB5);
        const Color skin = Rgb(0xF0C9A4);
        return Shapes()
            .Turned({{0.5f, 0}, {0.28f, 0.8f}, {0.22f, 1.25f}, {0, 1.3f}}, 8, cloth)
            .At({0, 1.2f, 0})
            .Turned({{0, 0}, {0.2f, 0.12f}, {0.2f, 0.3f}, {0, 0.42f}}, 8, skin)
            .Turned({{0, 0.3f}, {0.42f, 0.3f}, {0.2f, 0.35f}, {0.09f, 0.65f}, {0, 0.95f}}, 8, cloth)
            .At({0, 1.02f, 0.15f})
            .Turned({{0, 0}, {0.11f, 0.25f}, {0.08f, 0.36f}, {0, 0.4f}}, 5, Rgb(0xF4F1EA))
            .At({0.5f, 0, 0.15f})
            .Turned({{0.035f, 0}, {0.03f, 1.7f}}, 5, Rgb(0x7A5233))
            .At({0.5f, 1.65f, 0.15f})
            .Turned({{0, 0}, {0.1f, 0.12f}, {0, 0.26f}}, 5, Rgb(0x7FF0E0))
            .Make("wizard");
    }

    Material& material_ = MakeMaterial("Standard");
    std::mt19937 random_{7};
};

}  // namespace engine
