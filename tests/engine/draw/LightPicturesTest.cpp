/*
 * Draws the dusk scene twice, before and after one change to its lights, fog, shaders, ground or
 * quality, and compares colours at points of the world. A test first sets up what both pictures
 * share, then hands ShootPair a function that makes the change, so whatever differs between the
 * two comes from that function. Points that must change are often paired with points that must
 * not, which catches an effect that spills over the whole picture. RenderSettings, global shader
 * values and the quality level are shared by all that is drawn, so loops over several effects
 * reset them before each pair.
 */
#include <glm/geometric.hpp>

#include "engine/draw/SkinnedMeshRenderer.h"
#include "engine/scene/World.h"
#include "tests/engine/draw/DuskScene.h"
#include "tests/engine/draw/Ground.h"
#include "tests/engine/draw/Shapes.h"

namespace engine {
namespace {

class LightPictures : public DuskScene {
protected:
    static constexpr Vector3 kFar{2, 35, 90};  // over the gate

    void SetLanterns(bool on) {
        // Lights that an earlier call switched off have to be found again, as tests call this with
        // false and then with true.
        for (const auto& light : clearing->AllInChildren<Light>(true)) light->SetEnabled(on);
    }
    void LookFromAbove() { Look(*eye, {3.5f, 6.5f, -9}, {0, 1, 5}); }
    void HideBlobShadows() {
        // Left on, the blob shadows would darken the ground at the feet in both pictures and blur
        // what the sun's own shadows add.
        for (const auto& renderer : World::All<MeshRenderer>()) {
            if (renderer->SharedMaterial()->Queue() == RenderQueue::kBlobShadow)
                renderer->SetEnabled(false);
        }
    }
    /// Where the sun throws the shadow of that point on level ground.
    Vector3 ShadowOf(Vector3 point) const {
        // Follows the light from the point until the height is 0. With a direction of (0.6, -0.8,
        // 0), the point (0, 2, 0) gives a factor of 2 / -0.8 = -2.5 and lands at (1.5, 0, 0). The
        // sun must not shine level, or way.y is 0.
        const Vector3 way = sun->GetTransform().Forward();
        return point - way * (point.y / way.y);
    }
    // Packs a falling line into z and w, so that d * z + w is 1 at the start and 0 at the end.
    // Ramp(6, 60) has z = -1/54 and w = 60/54: at 6 that gives 54/54, at 60 it gives 0. The two
    // ends must differ. x and y stay 0 for callers to add values of their own.
    static Vector4 Ramp(float start, float end) {
        return {0, 0, -1 / (end - start), end / (end - start)};
    }
};

TEST_F(LightPictures, LanternsWarmWhatIsNear) {
    AddWall(kFar, 0, {14, 14});
    SetLanterns(false);
    const auto [off, on] = ShootPair("lanterns", [&] { SetLanterns(true); });
    // Red must rise on the ground near a lantern, while the distant wall, out of reach of the
    // lanterns, keeps its colour.
    const Vector3 below(2.5f, 0, -0.2f);
    EXPECT_GT(on.At(*eye, below).r, off.At(*eye, below).r + 0.15f);
    EXPECT_LT(Difference(on.At(*eye, kFar), off.At(*eye, kFar)), 0.02f);
}

TEST_F(LightPictures, ASpotLightKeepsToItsCone) {
    SetLanterns(false);
    LookFromAbove();
    const auto [off, on] = ShootPair("spot-light", [&] {
        Light& spot = SceneObject::Create("Spot").Add<Light>();
        spot.kind = LightKind::Spot;
        spot.color = Rgb(0xFFE2B0);
        spot.intensity = 5;
        spot.range = 16;
        // This is the full angle, so the cone reaches 22 degrees to each side of its axis. Seen
        // from the lamp, (0, 0, -1) is about 10 degrees off the axis and (4.5, 0, 1) about 32.
        // Both are less than 9 units away, well within the range of 16, so it is the cone and not
        // the range that keeps the second point dark.
        spot.spotAngle = 44;
        spot.GetTransform().SetPosition({0, 6, -3});
        spot.GetTransform().LookAt({0, 0, 0.3f});
    });
    EXPECT_GT(Difference(on.At(*eye, {0, 0, -1}), off.At(*eye, {0, 0, -1})), 0.4f);
    EXPECT_LT(Difference(on.At(*eye, {4.5f, 0, 1}), off.At(*eye, {4.5f, 0, 1})), 0.02f);
}

TEST_F(LightPictures, TheSunCastsShadows) {
    SetLanterns(false);
    HideBlobShadows();
    // A low sun throws long shadows: at 27 degrees a point 1.2 high has its shadow 1.2 / tan 27,
    // about 2.4, away from its foot, clear of the figure itself.
    sun->GetTransform().SetEulerDegrees({27, 250, 0});
    sun->color = Rgb(0xFFD098);
    sun->intensity = 1.1f;
    sun->shadows = LightShadows::None;
    Look(*eye, {0.5f, 3.6f, -6.5f}, {-0.4f, 1, 3});
    const auto [off, on] = ShootPair("shadows", [&] { sun->shadows = LightShadows::Soft; });
    const Vector3 shaded = ShadowOf({-1.35f, 1.2f, 0.2f});  // of the warrior's chest
    // No shadow is expected here, so a surface that wrongly darkens itself once shadows are on
    // shows up as a difference.
    const Vector3 open(0, 0, 6);
    EXPECT_LT(Brightness(on.At(*eye, shaded)), Brightness(off.At(*eye, shaded)) - 0.1f);
    EXPECT_LT(Difference(on.At(*eye, open), off.At(*eye, open)), 0.02f) << "it shadows itself";
}

/// As a loaded map has it: the sun is disabled, and the ambient light is white.
TEST_F(LightPictures, ALightmapLightsTheGroundAndTakesShadows) {
    SetLanterns(false);
    HideBlobShadows();
    Look(*eye, {1.5f, 4.2f, -7.5f}, {0, 0.8f, 3});
    Renderer& ground = *clearing->GetTransform().FindChild("Ground1")->Owner().Get<MeshRenderer>();
    constexpr float kSide = 64;
    Mesh& mesh = *ground.GetMesh();
    // Lays the lightmap over a square of 64 units around the origin: x = 16, z = -16 becomes
    // (0.75, 0.25). The mesh's own positions serve as world positions, which holds while the
    // ground is neither moved, turned nor scaled. The coordinates are appended, so uv2 has to be
    // empty before.
    for (const Vector3& vertex : mesh.vertices)
        mesh.uv2.push_back(Vector2(vertex.x, vertex.z) / kSide + 0.5f);
    mesh.Apply();

    // Dusk, a pool of light below each lantern, and shade round all that stands on the ground.
    constexpr int kTexels = 128;
    Texture& lightmap = Asset::Make<Texture>("lightmap", kTexels, kTexels);
    // Ground beyond the square takes the colour of the nearest edge instead of a repeated pattern.
    lightmap.SetWrap(TextureWrap::Clamp);
    std::vector<Vector3> lamps;
    std::vector<Bounds> props;
    for (const auto& light : clearing->AllInChildren<Light>(true))
        lamps.push_back(light->GetTransform().Position());
    for (const auto& prop : clearing->AllInChildren<MeshRenderer>()) {
        const Bounds box = prop->WorldBounds();
        // Picks by half width, height and distance from the origin, which leaves out small things
        // and very wide ones. Without the upper limit, something as wide as the ground would shade
        // the whole map.
        if (box.extents.x > 0.8f && box.extents.x < 4 && box.center.y < 9 &&
            glm::length(box.center) < 24)
            props.push_back(box);
    }
    for (int y = 0; y < kTexels; ++y) {
        for (int x = 0; x < kTexels; ++x) {
            // The middle of a texel in world units, the reverse of the uv2 mapping above. Texel 0
            // gives (0.5 / 128 - 0.5) * 64 = -31.75 and texel 127 gives 31.75. The y of this
            // vector stands for the world's z.
            const Vector2 at = ((Vector2(x, y) + 0.5f) / float{kTexels} - 0.5f) * kSide;
            // A soft round spot on the ground that ignores height: 1 in the middle, about 0.37 at
            // the reach and 0.02 at twice the reach.
            const auto nearness = [&](Vector3 to, float reach) {
                return std::exp(-std::pow(std::hypot(at.x - to.x, at.y - to.z) / reach, 2.0f));
            };
            Vector3 light(0.27f, 0.32f, 0.5f);
            // Shade multiplies, so overlapping props darken further without going below zero; one
            // prop leaves at least 0.4 of the light. The lamps are added afterwards and are not
            // dimmed by it.
            for (const Bounds& box : props)
                light *= 1 - 0.6f * nearness(box.center, box.extents.x * 1.2f);
            for (const Vector3 lamp : lamps)
                light += Vector3(0.4f, 0.19f, -0.1f) * nearness(lamp, 2.4f);
            lightmap.SetPixel(x, y, {light.r, light.g, light.b, 1});
        }
    }
    RenderSettings& settings = RenderSettings::Current();
    sun->SetEnabled(false);
    sun->intensity = 1;
    // The disabled sun is still named here, since its direction and its shadows setting decide the
    // shadows checked at the end.
    settings.bakedSun = sun;
    settings.ambientIntensity = 2.4f;
    // The index points past the end of the empty list while the first picture is drawn, so that
    // picture shows the ground without a lightmap.
    ground.lightmapIndex = 0;  // there is none yet

    const auto [off, on] = ShootPair("lightmap", [&] { settings.lightmaps = {&lightmap}; });
    const Vector3 pool(-2.9f, 0, -2.2f);
    EXPECT_GT(on.At(*eye, pool).r, off.At(*eye, pool).r + 0.1f);
    const Vector3 shaded = ShadowOf({1.3f, 1.1f, 0});  // of the assassin
    // The pair above cannot prove the shadow, as the lightmap changes the same ground. A further
    // frame keeps the lightmap and drops only the shadows, and is read straight from the window at
    // the place where the point appears.
    sun->shadows = LightShadows::None;
    Engine::RunFrame();
    const Vector3 pixel = eye->WorldToScreen(shaded);
    EXPECT_LT(Brightness(on.At(*eye, shaded)),
              Brightness(Pixel(ToInt(pixel.x), ToInt(pixel.y))) - 0.05f);
}

TEST_F(LightPictures, EachDistanceFogHidesWhatIsFar) {
    AddWall(kFar, 0, {14, 14});
    const Color mist = Rgb(0x7C86C4);
    RenderSettings& settings = RenderSettings::Current();
    settings.fogColor = mist;
    settings.fogStart = 6;
    settings.fogEnd = 60;
    settings.fogDensity = 0.045f;
    // The returned function outlives this call, so it holds its own copy of the mode; the settings
    // are referred to, as the change must reach the real ones.
    const auto engineFog = [&](FogMode mode) {
        return [&settings, mode] { settings.fog = true, settings.fogMode = mode; };
    };
    const auto keyword = [](const char* name) {
        return [name] { Shader::SetKeyword(name, true); };
    };
    // The functions have different types, which std::function brings into one table. Three use the
    // fog settings, the others a shader keyword each.
    const std::pair<const char*, std::function<void()>> fogs[] = {
        {"fog-linear", engineFog(FogMode::Linear)},
        {"fog-exponential", engineFog(FogMode::Exponential)},
        {"fog-squared", engineFog(FogMode::ExponentialSquared)},
        {"fog-custom-linear", keyword("CUSTOM_FOG_LINEAR")},
        {"fog-custom-exponential", keyword("CUSTOM_FOG_EXP")},
        {"fog-custom-squared", keyword("CUSTOM_FOG_EXP2")},
        {"fog-scene-linear", keyword("_DISTANCE_FOG_LINEAR")},
        {"fog-scene-exponential", keyword("_DISTANCE_FOG_EXP")},
        {"fog-scene-second", keyword("_SECOND_DISTANCE_FOG")},
    };
    for (const auto& [name, switchOn] : fogs) {
        SCOPED_TRACE(name);
        // Takes back the fog of the round before. Otherwise its mist would already lie over the
        // first picture, and fogs would pile up. The reset also drops the global values, so the
        // colours and parameters are set anew in each round.
        settings.fog = false;
        Shader::ClearGlobals();
        for (const char* color :
             {"linearFogColor", "expFogColor", "_DistanceFogColor", "_SecDistanceFogColor"}) {
            Shader::SetGlobalColor(color, mist);
        }
        // One vector serves the three custom fogs: the density in x and y, the linear ramp in z
        // and w.
        Shader::SetGlobalVector("custom_FogParams", Ramp(6, 60) + Vector4(0.045f, 0.045f, 0, 0));
        // The last two numbers are the start, 6, and one over the length, 60 - 6 = 54.
        Shader::SetGlobalVector("_SceneFogParams", {0.054f, 0.065f, 6, 1.0f / 54});
        Shader::SetGlobalFloat("_SecDistanceFogDensity", 0.065f);
        const auto [off, on] = ShootPair(name, switchOn);
        const Vector3 near(0.4f, 0, -0.6f);
        EXPECT_LT(Difference(on.At(*eye, kFar), mist), 0.04f);
        // Shows that the wall is not mist-coloured by itself, without which the check before it
        // would prove nothing.
        EXPECT_GT(Difference(off.At(*eye, kFar), mist), 0.3f);
        EXPECT_LT(Difference(on.At(*eye, near), off.At(*eye, near)), 0.25f);
    }
}

TEST_F(LightPictures, EachHeightFogLiesOnTheGround) {
    // Foot and top stand one above the other at heights 0.3 and 6.3, so height tells them apart
    // and distance hardly does.
    const Vector3 foot(5.5f, 0.3f, 12);
    const Vector3 top = foot + kUp * 6.0f;
    AddWall(foot + kUp * 3.2f, 0, {3, 7});
    const Color mist = Rgb(0x9AA6DC, 0.85f);
    for (const auto& [name, keyword] : {std::pair("fog-custom-height", "CUSTOM_FOG_HEIGHT"),
                                        {"fog-scene-height-linear", "_HEIGHT_FOG_LINEAR"},
                                        {"fog-scene-height-exponential", "_HEIGHT_FOG_EXP"}}) {
        SCOPED_TRACE(name);
        Shader::ClearGlobals();
        Shader::SetGlobalColor("heightFogColor", mist);
        Shader::SetGlobalColor("_HeightFogColor", mist);
        // At the foot this ramp gives (2 - 0.3) / 2.5 = 0.68 and at the top (2 - 6.3) / 2.5, which
        // is below 0. The ramp on the next line gives 0.9 and again less than 0.
        Shader::SetGlobalVector("custom_HeightFogParams", Ramp(-0.5f, 2));
        Shader::SetGlobalVector("_HeightSceneFogParams", Ramp(0, 3) + Vector4(0, 0.07f, 0, 0));
        // The keyword is copied under a name of its own, which avoids capturing a structured
        // binding.
        const auto [off, on] = ShootPair(name, [on = keyword] { Shader::SetKeyword(on, true); });
        EXPECT_GT(Difference(on.At(*eye, foot), off.At(*eye, foot)), 0.3f);
        EXPECT_LT(Difference(on.At(*eye, top), off.At(*eye, top)), 0.02f);
    }
}

TEST_F(LightPictures, TheSceneIsTintedAndTheSceneryAdjusted) {
    const Vector3 meadow(4.5f, 0, 6);
    const Vector3 chest(-1.35f, 1.2f, 0);
    const auto [plain, tinted] = ShootPair("scene-tint", [] {
        Shader::SetGlobalColor("coolColor", Rgb(0x90E0FF));
        Shader::SetGlobalColor("warmColor", Rgb(0xFFE0C0));
    });
    EXPECT_LT(tinted.At(*eye, meadow).r, plain.At(*eye, meadow).r - 0.03f);

    // Removes the tint, which would otherwise lie on both pictures of the next pair.
    Shader::ClearGlobals();
    const auto [before, after] =
        ShootPair("scenery-adjusted", [] { Shader::SetGlobalFloat("_Saturation", 0); });
    EXPECT_GT(Difference(after.At(*eye, meadow), before.At(*eye, meadow)), 0.05f);
    // The warrior keeps his colours, as the saturation is meant for the scenery alone.
    EXPECT_LT(Difference(after.At(*eye, chest), before.At(*eye, chest)), 0.05f);
}

TEST_F(LightPictures, CharactersGlowDissolveAndShowThroughWalls) {
    Look(*eye, {0.2f, 1.5f, -4.2f}, {0.5f, 1.1f, 1});
    SceneObject& hidden = AddHero("Warrior", {6.2f, 0, 7}, 200);
    // Stands between the camera and the hidden warrior. The line of sight from (0.2, -4.2) to
    // (6.2, 7) crosses z = 5.6 at x = 5.45, within the 2.6 wide box around 5.4. Even the highest
    // point sampled on him, at 1.4, is seen at a height of about 1.41 there, below the top at 1.5.
    Place(Shapes().Box({2.6f, 1.5f, 0.4f}, Rgb(0xA39C98)).Make("wall"),
          &MakeMaterial("Corvane/Diffuse"), {5.4f, 0, 5.6f});
    // Changes go to the renderer's own material, so the other warrior, who has the same body,
    // keeps his look.
    const auto bodyOf = [](const SceneObject& hero) -> Material& {
        return *hero.AllInChildren<SkinnedMeshRenderer>().front()->OwnMaterial();
    };
    const auto [off, on] = ShootPair("characters", [&] {
        Material& hit = bodyOf(*heroes[0]);
        hit.SetColor("_RimColor", {1, 1, 1, 1});
        hit.SetFloat("_RimArea", 2);
        Material& suited = bodyOf(*heroes[1]);
        suited.SetShader(Shader::Find("Showcase"));
        suited.SetColor("_FluColor", Rgb(0x40A0C0));
        Material& dying = bodyOf(*heroes[2]);
        dying.SetShader(Shader::Find("Dissolve"));
        dying.SetFloat("_Cutoff", 0.45f);
        bodyOf(hidden).SetShader(Shader::Find("Corvane/Bumped Specular Point Light ZTest"));
    });
    // Averages the change along an upright line through the body, in about 1.2 / 0.03 = 40 steps.
    // A single point could fall into a spot that the effect leaves as it was.
    const auto change = [&, off = off, on = on](Vector3 feet) {
        float sum = 0;
        for (float y = 0.2f; y < 1.4f; y += 0.03f) {
            sum += Difference(on.At(*eye, feet + kUp * y), off.At(*eye, feet + kUp * y));
        }
        return sum / 40;
    };
    for (const auto& hero : heroes)
        EXPECT_GT(change(hero->GetTransform().Position()), 0.05f) << hero->Name();
    EXPECT_GT(change(hidden.GetTransform().Position()), 0.1f);
}

TEST_F(LightPictures, BakedGroundLooksLikeItsLayers) {
    // The tile takes the place of this ground; with both active, the old one could cover it.
    clearing->GetTransform().FindChild("Ground1")->Owner().SetActive(false);
    LookFromAbove();
    Renderer& tile = Ground::AddTile({0, 0, 4}, Ground::MakeLayers());
    const auto [layers, baked] = ShootPair("ground-baked", [&] { Ground::Bake(tile, 512); });
    for (const Vector3 point :
         {Vector3(-5, 0, 3), Vector3(4, 0, 1), Vector3(0, 0, 9), Vector3(-2, 0, -1)}) {
        EXPECT_LT(Difference(baked.At(*eye, point), layers.At(*eye, point)), 0.12f);
        // Two black pictures would also look alike, so the baked ground has to be bright enough to
        // be seen.
        EXPECT_GT(Brightness(baked.At(*eye, point)), 0.1f);
    }
}

TEST_F(LightPictures, TheLowestQualityShowsTheSameSceneWithFewerTriangles) {
    // Four rows of six, by whole-number division: number 13 is a Mage in column 1 and row 2, at x
    // = -2.3 and z = 10.
    for (int i = 0; i < 24; ++i)
        AddHero(i % 2 == 0 ? "Warrior" : "Mage", {i % 6 * 1.7f - 4, 0, 5 + i / 6 * 2.5f}, 180);
    LookFromAbove();
    const Vector3 wall(7, 1, 9);
    AddWall(wall, 0, {2, 2});
    Quality::SetLevel(Quality::kLow);
    int lowTriangles = 0;
    const auto [low, high] = ShootPair("quality", [&] {
        // Read before the level changes: the last frame drawn at this moment is the one of the low
        // picture.
        lowTriangles = Drawing::LastCounts().triangles;
        Quality::SetLevel(Quality::kHigh);
    });
    sun->shadows = LightShadows::None;  // their pass has triangles too
    Engine::RunFrame();
    EXPECT_LT(lowTriangles, Drawing::LastCounts().triangles * 3 / 4);
    for (const Vector3 point : {Vector3(-4, 0, -2), wall}) {
        EXPECT_LT(Difference(low.At(*eye, point), high.At(*eye, point)), 0.3f);
    }
}

}  // namespace
}  // namespace engine
