#include "engine/base/Random.h"
#include "engine/post/CameraBlur.h"
#include "engine/post/PostProcessing.h"
#include "render/post/AdvanceBloom.h"
#include "render/post/AdvanceDepthOfField.h"
#include "render/post/Bloom.h"
#include "render/post/FastBloomEffect.h"
#include "render/post/Fog.h"
#include "render/post/FogEffect.h"
#include "render/post/GlobalFog.h"
#include "render/post/LineBlurEffect.h"
#include "render/post/RadialBlur.h"
#include "tests/engine/draw/DuskScene.h"

namespace game {
namespace {

using namespace engine;

constexpr Vector3 kMage{0, 1.2f, 0.9f};
constexpr Vector3 kGate{0, 5.2f, 22};
constexpr Vector3 kPathAhead{0, 0, 9};

constexpr Vector3 kFirefly{-1.5f, 3.2f, 12};
constexpr Color kMist{0.5f, 0.5f, 0.76f, 1};

/// Later at dusk, with fireflies. They and the lanterns are brighter than white.
class PostPictures : public DuskScene {
protected:
    PostPictures() {
        eye->allowHdr = true;
        for (const auto& light : clearing->AllInChildren<Light>()) light->intensity *= 0.4f;
        for (const auto& part : clearing->AllInChildren<Renderer>()) {
            if (!part->Owner().Name().starts_with("Lantern")) continue;
            for (const auto& material : part->SharedMaterials()) {
                if (material->GetShader()->Name() == "Unlit")
                    material->SetMainColor({2, 1.7f, 1.4f, 1});
            }
        }
        Material& glow = MakeMaterial("Unlit", {3.4f, 3, 1.2f, 1});
        Place(Mesh::Sphere(), &glow, kFirefly, 0, Vector3(0.09f));
        Random random(3);
        for (int i = 0; i < 36; ++i) {
            const Vector3 at{random.Range(-8.0f, 7.0f), random.Range(0.6f, 4.6f),
                             random.Range(6.0f, 16.0f)};
            Place(Mesh::Sphere(), &glow, at, 0, Vector3(random.Range(0.04f, 0.08f)));
        }
    }

    /// No fog yet, under a sky that suits it.
    static void PrepareForMist() {
        RenderSettings& settings = RenderSettings::Current();
        settings.fog = false;
        settings.sky->SetColor("_HorizonColor", kMist);
        settings.sky->SetColor("_TopColor", {0.3f, 0.32f, 0.6f, 1});
    }

    /// Adds the effect to the camera between the two pictures.
    template <class T, class F>
    Pair ShootEffect(const std::string& name, const F& setUp) {
        T* effect = nullptr;
        const Pair pair = ShootPair(name, [&] { setUp(*(effect = &eye->Owner().Add<T>())); });
        DestroyNow(effect);
        return pair;
    }

    /// The mean of `measure` over the pixels round a point of the world.
    template <class F>
    float Around(Vector3 point, int reach, const F& measure) const {
        const Vector3 middle = eye->WorldToScreen(point);
        float sum = 0;
        for (int y = -reach; y <= reach; ++y) {
            for (int x = -reach; x <= reach; ++x)
                sum += measure(ToInt(middle.x) + x, ToInt(middle.y) + y);
        }
        return sum / static_cast<float>((2 * reach + 1) * (2 * reach + 1));
    }
    /// How much of the sharpness is left: 1 is all.
    float Sharpness(const Pair& pair, Vector3 point, int stepX = 1, int stepY = 1) const {
        const auto edges = [&](const Picture& picture) {
            return Around(point, 24, [&](int x, int y) {
                const float step = Difference(picture.At(x, y), picture.At(x + stepX, y + stepY));
                return step * step;
            });
        };
        return edges(pair.on) / edges(pair.off);
    }
    float Brightening(const Pair& pair, Vector3 point, int reach = 3) const {
        return Around(point, reach, [&](int x, int y) {
            return Brightness(pair.on.At(x, y)) - Brightness(pair.off.At(x, y));
        });
    }
    float Change(const Pair& pair, Vector3 point) const {
        return Around(point, 3, [&](int x, int y) {
            return Difference(pair.on.At(x, y), pair.off.At(x, y));
        });
    }

    /// The glow reaches round the lantern, and leaves the dark sky alone.
    void ExpectBloom(const Pair& pair) const {
        EXPECT_GT(Brightening(pair, Lantern(), 20), 0.02f);
        EXPECT_LT(Difference(pair.on.At(480, 535), pair.off.At(480, 535)), 0.06f);
    }
    /// The nearest one that is well inside the picture.
    Vector3 Lantern() const {
        Vector3 nearest(0, 0, 1000);
        for (const auto& part : clearing->AllInChildren<Renderer>()) {
            if (!part->Owner().Name().starts_with("Lantern")) continue;
            const Vector3 at = part->GetTransform().ToWorld({-0.46f, 1.9f, 0});  // its lamp
            const Vector3 seen = eye->WorldToViewport(at);
            if (seen.z > 0 && std::abs(seen.x - 0.5f) < 0.45f && at.z < nearest.z) nearest = at;
        }
        return nearest;
    }

    void ExpectDistanceFog(const Pair& pair) const {
        EXPECT_GT(Change(pair, kGate), 0.12f);
        EXPECT_LT(Change(pair, kMage), Change(pair, kGate));
    }
    void ExpectHeightFog(const Pair& pair) const {
        EXPECT_GT(Change(pair, kPathAhead + Vector3(3.5f, 0, 0)), 0.15f);
        EXPECT_LT(Change(pair, kGate), 0.05f);
    }

    void LookAtTheMage() {
        Look(*eye, {0.9f, 1.55f, -3.4f}, {-0.15f, 1.5f, 0.9f});
        eye->fieldOfView = 38;
    }
    static void FocusOnTheMage(AdvanceDepthOfField& effect) {
        effect.focalLength = 4.6f;
        effect.focalSize = 0.12f;
        effect.aperture = 0.55f;
        effect.maxBlurSize = 2.6f;
        effect.dx11BokehThreshold = 0.9f;
    }
};

TEST_F(PostPictures, TheProfileBloomsGradesAndDarkensTheCorners) {
    const Pair pair = ShootEffect<PostProcessing>("profile", [&](PostProcessing& effect) {
        effect.profile = Load<PostProcessingProfile>("Scenes/Dusk_PostProcessing");
    });
    EXPECT_GT(Brightening(pair, kFirefly, 10), 0.02f);
    EXPECT_LT(Brightness(pair.on.At(2, 2)), Brightness(pair.off.At(2, 2)) * 0.8f);
}

TEST_F(PostPictures, Blooms) {
    ExpectBloom(ShootEffect<Bloom>("bloom", [](Bloom& bloom) {
        bloom.threshhold = 0.75f;
        bloom.intensity = 1.1f;
        bloom.blurSize = 1.4f;
    }));
    ExpectBloom(ShootEffect<FastBloomEffect>("bloom-fast", [](FastBloomEffect& bloom) {
        bloom.bloomShader = Shader::Find("Post/FastBloom");
        bloom.downSample = 1;
        bloom.samplerScale = 2;
        bloom.bloomFactor = 0.7f;
        bloom.colorThreshold = {0.75f, 0.75f, 0.75f, 1};
    }));
    ExpectBloom(ShootEffect<AdvanceBloom>("bloom-advanced", [](AdvanceBloom& bloom) {
        bloom.bloomThreshold = 0.72f;
        bloom.bloomIntensity = 1.2f;
    }));
}

TEST_F(PostPictures, LensFlaresAddToTheBloom) {
    using Style = AdvanceBloom::LensFlareStyle;
    auto& bloom = eye->Owner().Add<AdvanceBloom>();
    bloom.bloomThreshold = 0.85f;
    bloom.bloomIntensity = 0.9f;
    bloom.sepBlurSpread = 4;
    bloom.bloomBlurIterations = 3;
    bloom.lensflareThreshold = 0.08f;
    bloom.flareColorA = {0.5f, 0.7f, 1, 1};
    for (const auto& [name, style] :
         {std::pair("ghosts", Style::Ghosting), std::pair("streaks", Style::Anamorphic),
          std::pair("combined", Style::Combined)}) {
        bloom.lensflareMode = style;
        bloom.lensflareIntensity = 0;
        const auto [off, on] = ShootPair(std::string("flares-") + name, [&] {
            bloom.lensflareIntensity = style == Style::Ghosting ? 1.1f : 0.8f;
        });
        int brightened = 0;
        for (int y = 0; y < 540; y += 4) {
            for (int x = 0; x < 960; x += 4)
                brightened += Brightness(on.At(x, y)) > Brightness(off.At(x, y)) + 0.02f;
        }
        EXPECT_GT(brightened, 30) << name;
    }
}

TEST_F(PostPictures, DepthOfFieldKeepsTheFocusSharp) {
    using Type = AdvanceDepthOfField::BlurType;
    LookAtTheMage();
    const struct {
        const char* name;
        Type type;
        bool isFullSize;
    } cases[] = {{"depth-of-field", Type::DiscBlur, true},
                 {"depth-of-field-half", Type::DiscBlur, false},
                 {"bokeh", Type::DX11, true},
                 {"bokeh-half", Type::DX11, false}};
    for (const auto& c : cases) {
        const Pair pair =
            ShootEffect<AdvanceDepthOfField>(c.name, [&](AdvanceDepthOfField& effect) {
                FocusOnTheMage(effect);
                effect.blurType = c.type;
                effect.highResolution = c.isFullSize;
                if (c.type == Type::DX11 && c.isFullSize) effect.maxBlurSize *= 2;
            });
        EXPECT_GT(Sharpness(pair, kMage), 0.8f) << c.name;
        EXPECT_LT(Sharpness(pair, kGate), 0.4f) << c.name;
    }
}

TEST_F(PostPictures, BokehSpritesComeFromTheBrightPoints) {
    LookAtTheMage();
    auto& effect = eye->Owner().Add<AdvanceDepthOfField>();
    FocusOnTheMage(effect);
    effect.blurType = AdvanceDepthOfField::BlurType::DX11;
    effect.maxBlurSize = 6;
    effect.dx11BokehIntensity = 0;
    const Pair pair = ShootPair("bokeh-sprites", [&] { effect.dx11BokehIntensity = 2.5f; });
    EXPECT_GT(Brightening(pair, kFirefly, 8), 0.1f);
    EXPECT_LT(Change(pair, kMage), 0.1f);
}

TEST_F(PostPictures, NearBlurFollowsAFocusObject) {
    LookAtTheMage();
    Transform& gate = SceneObject::Create("Gate").GetTransform();
    gate.SetPosition(kGate);
    for (const auto type :
         {AdvanceDepthOfField::BlurType::DX11, AdvanceDepthOfField::BlurType::DiscBlur}) {
        const Pair pair = ShootEffect<AdvanceDepthOfField>("depth-of-field-near",
                                                           [&](AdvanceDepthOfField& effect) {
                                                               effect.focalTransform = &gate;
                                                               effect.focalSize = 0.2f;
                                                               effect.aperture = 0.2f;
                                                               effect.maxBlurSize = 3;
                                                               effect.nearBlur = true;
                                                               effect.blurType = type;
                                                           });
        EXPECT_LT(Sharpness(pair, kMage), 0.4f);
        EXPECT_GT(Sharpness(pair, kGate), 0.6f);
    }
}

TEST_F(PostPictures, Blurs) {
    EXPECT_LT(Sharpness(ShootEffect<CameraBlur>("blur-camera",
                                                [](CameraBlur& blur) { blur.blurSize = 5; }),
                        kMage),
              0.1f);
    EXPECT_LT(Sharpness(ShootEffect<AdvanceDepthOfField>(
                            "blur-screen", [](auto& blur) { blur.blurScreen = true; }),
                        kMage),
              0.3f);

    const auto setUp = [](LineBlurEffect& blur) { blur.blurShader = Shader::Find("Post/Blur"); };
    const Pair x = ShootEffect<BlurEffectX>("blur-x", setUp);
    const Pair y = ShootEffect<BlurEffectY>("blur-y", setUp);
    EXPECT_LT(Sharpness(x, kMage, 1, 0), Sharpness(y, kMage, 1, 0) / 2);
    EXPECT_LT(Sharpness(y, kMage, 0, 1), Sharpness(x, kMage, 0, 1) / 1.5f);

    const Pair radial = ShootEffect<RadialBlur>("blur-radial", [](RadialBlur&) {
        for (int i = 0; i < 3; ++i) Engine::RunFrame();
    });
    EXPECT_LT(Sharpness(radial, Lantern()), Sharpness(radial, kMage + Vector3(0, 0.5f, 0)) * 0.75f);
}

TEST_F(PostPictures, FogsOverTheImage) {
    PrepareForMist();
    RenderSettings& settings = RenderSettings::Current();
    settings.fogStart = 5;
    settings.fogEnd = 60;
    ExpectDistanceFog(ShootEffect<GlobalFog>("fog-global-distance", [&](GlobalFog& fog) {
        fog.heightFog = false;
        fog.fogColor = kMist;
    }));
    ExpectHeightFog(ShootEffect<GlobalFog>("fog-global-height", [&](GlobalFog& fog) {
        settings.fogMode = FogMode::Exponential;
        settings.fogDensity = 0.06f;
        fog.distanceFog = false;
        fog.height = 1.3f;
        fog.heightDensity = 1.3f;
        fog.fogColor = kMist;
    }));

    // As the map loader does it: added to the camera, and filled from the map's.
    auto& map = SceneObject::Create("Settings").Add<FogEffect>();
    map.fogShader = Shader::Find("Post/Fog");
    map.m_FogColor = {kMist.r, kMist.g, kMist.b, 0.8f};
    map.m_fFogStart = 5;
    map.m_fFogEnd = 50;
    map.m_fFogHeight = 1;
    map.m_fFogDensity = 0.8f;
    ExpectDistanceFog(
        ShootEffect<FogEffect>("fog-effect-distance", [&](FogEffect& fog) { fog.CopyFrom(map); }));
    map.m_bIsEnableDistanceFog = false;
    ExpectHeightFog(
        ShootEffect<FogEffect>("fog-effect-height", [&](FogEffect& fog) { fog.CopyFrom(map); }));
}

TEST_F(PostPictures, FogInTheSurfaces) {
    PrepareForMist();
    auto& fog = eye->Owner().Add<Fog>();
    fog.linearFogColor = fog.expFogColor = fog.heightFogColor = kMist;
    fog.fogStart = 5;
    fog.fogEnd = 60;
    fog.fogDensity = 0.03f;
    fog.fogHeightStart = -0.3f;
    fog.fogHeightEnd = 1.6f;
    fog.enableLinearFog = false;
    const auto shoot = [&](const char* name, bool& flag) {
        const Pair pair = ShootPair(name, [&] { flag = true; });
        flag = false;
        return pair;
    };
    ExpectDistanceFog(shoot("fog-scene-linear", fog.enableLinearFog));
    ExpectDistanceFog(shoot("fog-scene-exp", fog.enableExpFog));
    ExpectDistanceFog(shoot("fog-scene-exp2", fog.enableExp2Fog));
    ExpectHeightFog(shoot("fog-scene-height", fog.enableHeightFog));
}

}  // namespace
}  // namespace game
