#include "engine/post/Graphics.h"
#include "tests/engine/draw/SampleScene.h"
#include "tests/engine/draw/Shapes.h"

namespace engine {
namespace {

constexpr Color kBalloon{1, 0, 0.5f, 1};

/// The sample's clearing, and the players in it.
class DrawPictures : public SampleScene {
protected:
    DrawPictures() {
        for (const auto& lantern : Add("Model/Scene/Clearing").AllInChildren<Light>())
            lantern->SetEnabled(false);
        Look(*eye, {0.4f, 1.5f, -4}, {0, 1.6f, 3});
        eye->fieldOfView = 52;
    }

    /// Where the camera shows that point.
    static Color PixelAt(const Camera& camera, Vector3 point) {
        const Vector3 pixel = camera.WorldToScreen(point);
        return Pixel(ToInt(pixel.x), ToInt(pixel.y));
    }
    Color PixelAt(Vector3 point) const { return PixelAt(*eye, point); }

    static void PlaceBalloon(Vector3 position) {
        Place(Mesh::Sphere(), &MakeMaterial("Unlit", kBalloon), position);
    }
};

TEST_F(DrawPictures, FogHidesWhatIsFar) {
    AddHeroes();
    Shoot("heroes-noon");
    const Vector3 near(0.4f, 0, -0.2f);
    const Vector3 far(2, 35, 94);  // a roof of the keep
    const Color nearAtNoon = PixelAt(near);
    const Color farAtNoon = PixelAt(far);

    RenderSettings& settings = RenderSettings::Current();
    settings.fogMode = FogMode::ExponentialSquared;
    settings.fogDensity = 0.035f;
    settings.fogColor = Rgb(0xAFBCC4);
    Shoot("heroes-fog");
    EXPECT_LT(Difference(PixelAt(near), nearAtNoon), 0.15f);
    EXPECT_LT(Difference(PixelAt(far), settings.fogColor), 0.02f);
    EXPECT_GT(Difference(farAtNoon, settings.fogColor), 0.2f);
}

TEST_F(DrawPictures, EachMaterialMeetsTheLightInItsWay) {
    const auto at = [](int place) {
        return Vector3(1.9f * static_cast<float>(place - 2) - 0.5f, 1.6f, -4);
    };
    Material& stone = MakeMaterial("Standard");
    Mesh& pillar =
        Shapes()
            .Turned({{0.7f, 0}, {0.7f, 0.2f}, {0.45f, 0.3f}, {0.4f, 0.9f}, {0.6f, 1}, {0, 1}}, 8,
                    Rgb(0xB9B3A8))
            .Make("pillar");
    for (int place = 0; place < 5; ++place) Place(pillar, &stone, at(place) * Vector3(1, 0, 1), 22);
    Mesh& post = Shapes().Turned({{0.12f, 0}, {0.12f, 4}}, 8, Rgb(0xD0402C)).Make("post");
    Place(post, &stone, {at(3).x - 0.2f, 0, -2.5f});

    Mesh& ball = Mesh::Sphere();
    const Color orange = Rgb(0xF09A38);
    Place(ball, &MakeMaterial("Standard", orange), at(0), 0, Vector3(1.2f));
    Place(ball, &MakeMaterial("Unlit", orange), at(1), 0, Vector3(1.2f));
    Place(ball, &MakeMaterial("Transparent", Rgb(0x7CD0E8, 0.45f)), at(3), 0, Vector3(1.2f));

    // A lattice, and a glow that fades from its middle.
    Texture& lattice = Asset::Make<Texture>("lattice", 64, 64, TextureFormat::Rgba32, true);
    Texture& glow = Asset::Make<Texture>("glow", 64, 64);
    for (int y = 0; y < 64; ++y) {
        for (int x = 0; x < 64; ++x) {
            const bool isBar = x % 32 < 12 || y % 32 < 12;
            lattice.SetPixel(x, y, Rgb(0x6FA83C, isBar ? 1 : 0));
            const float away =
                std::hypot(static_cast<float>(x) - 31.5f, static_cast<float>(y) - 31.5f) / 32;
            glow.SetPixel(x, y, {1, 1, 1, std::pow(std::max(1 - away, 0.0f), 1.5f)});
        }
    }
    Material& cutOut = MakeMaterial("CutOut");
    cutOut.SetMainTexture(&lattice);
    cutOut.SetTextureScale("_MainTex", {6, 3});
    Place(ball, &cutOut, at(2), 0, Vector3(1.2f));
    Material& magic = Asset::Make<Material>("magic", Shader::Find("Additive"));
    magic.SetMainTexture(&glow);
    magic.SetColor("_TintColor", Rgb(0x7A35E8));
    Place(Mesh::Square(), &magic, at(4), 0, Vector3(2.2f));
    Place(Mesh::Square(), &magic, at(4), 0, Vector3(0.7f));

    Look(*eye, {-0.5f, 2.4f, -11}, {-0.5f, 1.5f, -4});
    eye->fieldOfView = 42;
    Shoot("materials");

    // Towards the sun and away from it, on the front of a ball.
    const auto onBall = [&](int place, float side) {
        return PixelAt(at(place) + 0.6f * Normalized({side, 0.3f * -side, -1}));
    };
    EXPECT_GT(Difference(onBall(0, -0.8f), onBall(0, 0.8f)), 0.4f) << "lit";
    EXPECT_LT(Difference(onBall(1, -0.8f), onBall(1, 0.8f)), 0.02f) << "unlit";
    const Vector3 behindGlass(at(3).x - 0.2f, 1.6f, -2.5f);
    const Vector3 besideGlass(at(3).x - 0.2f, 3, -2.5f);
    EXPECT_GT(PixelAt(behindGlass).r, PixelAt(behindGlass).g + 0.1f) << "transparent";
    EXPECT_GT(Difference(PixelAt(behindGlass), PixelAt(besideGlass)), 0.3f) << "transparent";
    EXPECT_GT(PixelAt(at(4)).b, 0.95f) << "additive";
}

TEST_F(DrawPictures, ABoardShowsWhatAnotherCameraSees) {
    AddHeroes();
    RenderTexture& picture = Asset::Make<RenderTexture>("portrait", 512, 512);
    Camera& camera = AddCamera({-0.4f, 1.6f, -1.1f}, {0, 1.6f, 0.9f});
    camera.targetTexture = &picture;
    camera.depth = -1;
    camera.fieldOfView = 40;
    Material& glass = MakeMaterial("Unlit");
    glass.SetMainTexture(&picture);
    Place(Shapes().Box({2.3f, 2.3f, 0.1f}, Rgb(0xC79A3E)).Make("frame"), &MakeMaterial("Standard"),
          {3.3f, 0.3f, -0.4f}, 20);
    const Transform& board =
        Place(Mesh::Square(), &glass, {3.28f, 1.45f, -0.46f}, 20, Vector3(2)).GetTransform();
    Look(*eye, {1.2f, 1.6f, -5}, {1.1f, 1.55f, 3});
    Shoot("board");
    picture.ReadBack();
    for (const Vector2 place : {Vector2(0.1f, 0.1f), Vector2(0.5f, 0.4f), Vector2(0.9f, 0.9f)}) {
        const Vector3 onBoard = board.ToWorld(Vector3(place - 0.5f, 0));
        const Color seen = picture.GetPixelBilinear(place.x, place.y);
        EXPECT_LT(Difference(PixelAt(onBoard), seen), 0.1f) << place.x;
    }
}

TEST_F(DrawPictures, FromAboveWithoutPerspective) {
    eye->orthographic = true;
    eye->orthographicSize = 18;
    RenderSettings::Current().fog = false;
    eye->GetTransform().SetPosition({0, 35, 5});
    eye->GetTransform().SetEulerDegrees({90, 0, 0});
    PlaceBalloon({-4, 3, 0});
    PlaceBalloon({4, 30, 0});
    Shoot("map");
    const auto width = [&](float x) {  // of the balloon there
        int pixels = 0;
        for (float at = x - 2; at < x + 2; at += 0.05f) {
            pixels += Difference(PixelAt({at, 0, 0}), kBalloon) < 0.1f ? 1 : 0;
        }
        return pixels;
    };
    EXPECT_NEAR(width(-4), 20, 2);
    EXPECT_NEAR(width(4), 20, 2);
}

TEST_F(DrawPictures, ThreeViewsShareAWindow) {
    AddHeroes();
    eye->viewport = {0, 0, 0.66f, 1};
    Camera& portrait = AddCamera({0.9f, 1.7f, -2.2f}, {0.2f, 1.6f, 0.5f});
    portrait.viewport = {0.665f, 0.505f, 0.335f, 0.495f};
    portrait.fieldOfView = 40;
    Camera& map = AddCamera({0, 35, 5}, {0, 0, 5.01f});
    map.viewport = {0.665f, 0, 0.335f, 0.495f};
    const Vector3 balloon(-0.7f, 2.3f, 3);
    PlaceBalloon(balloon);
    Shoot("three-views");
    for (const Handle<Camera>& camera : Camera::All()) {
        EXPECT_LT(Difference(PixelAt(*camera, balloon), kBalloon), 0.3f);  // some in haze
    }
}

TEST_F(DrawPictures, EachKindOfContextShowsTheSame) {
    AddHeroes();
    Time::SetScale(0);
    std::vector<std::uint8_t> newest;
    for (const bool hasBindings : {true, false, true}) {
        SCOPED_TRACE(hasBindings);
        Window::LoseContext();
        Window::PollEvents();
        GraphicsFeatures features = Graphics::Features();
        ASSERT_TRUE(features.vertexBindings);
        features.vertexBindings = hasBindings;
        Graphics::OverrideFeatures(features);
        Shoot("heroes-context");
        if (newest.empty()) newest = Window::Drawn();
        EXPECT_TRUE(Window::Drawn() == newest);
    }
    heroes[0]->GetTransform().SetPosition({5, 0, 0});
    Shoot("heroes-context");
    EXPECT_FALSE(Window::Drawn() == newest);
}

}  // namespace
}  // namespace engine
