/*
 * Checks lighting and batching on flat squares in a scene that is dark by default, by reading
 * single pixels and counting draw calls. Squares and lamps stand in a row along x, and At turns
 * such an x into a pixel of the middle line. At reads what was drawn last, so a frame must run
 * between a change and the look at it; Calls does that itself. The quality level and the render
 * settings are shared state that tests change as they go.
 */
#include <limits>

#include "engine/draw/Light.h"
#include "engine/draw/shader/ShaderFiles.h"
#include "engine/draw/shader/ShaderProgram.h"
#include "engine/draw/shader/ShaderVariant.h"
#include "tests/engine/draw/DrawingTest.h"

namespace engine {
namespace {

constexpr char kCharacter[] = "Corvane/Bumped Specular Point Light";

/// A dark scene, seen without perspective: one unit is four pixels, the origin in the middle.
class Lighting : public DrawingTest {
protected:
    // The size is half the height of the view: 16 units on 64 pixels make four pixels to a unit.
    // Without ambient light, what no lamp reaches stays black.
    Lighting() {
        eye->orthographic = true;
        eye->orthographicSize = 8;
        RenderSettings::Current().ambientIntensity = 0;
    }
    static Renderer& Square(Material& material, float x, float z = 10, float size = 1.5f) {
        return *Place(Mesh::Square(), &material, {x, 0, z}, 0, Vector3(size)).Get<MeshRenderer>();
    }
    static Light& AddLamp(float x) {
        Light& lamp = SceneObject::Create("lamp").Add<Light>();
        // Stands 0.3 in front of the squares. With its range of 1.5 it does not reach the next
        // square when they are 3 apart, so each lit square tells of one lamp.
        lamp.GetTransform().SetPosition({x, 0, 9.7f});
        lamp.range = 1.5f;
        return lamp;
    }
    // x = -4 is read at pixel 16, 0 at 32 and 4 at 48.
    static Color At(float x) { return Pixel(32 + ToInt(x * 4), 32); }
    static int Calls() {
        Engine::RunFrame();
        return Drawing::LastCounts().calls;
    }
};

TEST_F(Lighting, OwnMaterialsShareACallWhileOnlyInstancedValuesDiffer) {
    RenderSettings::Current().ambientIntensity = 30;
    Material& shared = MakeMaterial(kCharacter, {1, 0, 0, 1});
    Square(shared, -4);
    Material& grey = *Square(shared, 0).OwnMaterial();
    grey.SetFloat("_IsGrey", 1);
    Material& hit = *Square(shared, 4).OwnMaterial();
    hit.SetColor("_RimColor", {1, 1, 1, 1});
    hit.SetFloat("_RimArea", std::numeric_limits<float>::infinity());  // as a pulse begins
    // Three materials, yet one call: the grey and the rim values travel with each instance.
    EXPECT_EQ(Calls(), 1);
    EXPECT_EQ(At(-4).g, 0);
    EXPECT_EQ(At(0).g, At(0).r);
    EXPECT_EQ(At(4), At(-4));

    // The main colour is not such a value, so it splits the call. Setting it back joins the
    // squares again, which shows that current values count and not whether a material was once
    // changed.
    hit.SetMainColor({0, 1, 0, 1});
    EXPECT_EQ(Calls(), 2);
    EXPECT_EQ(At(4).r, 0);
    hit.SetMainColor({1, 0, 0, 1});
    EXPECT_EQ(Calls(), 1);
}

TEST_F(Lighting, BlobShadowsAndAdditiveThingsAreGroupedWhateverTheirDistance) {
    Material* kinds[] = {&MakeMaterial("BlobShadow"), &MakeMaterial("GroundMark"),
                         &MakeMaterial("Additive"), &MakeMaterial("Additive")};
    kinds[3]->SetColor("_TintColor", {1, 0, 0, 1});
    // The four kinds take turns in depth. Drawn strictly by distance, each square would need a
    // call of its own, 20 in all. The two additive materials differ in tint and stay apart, hence
    // four.
    for (int i = 0; i < 20; ++i) Square(*kinds[i % 4], 0, 5.0f + static_cast<float>(i));
    EXPECT_EQ(Calls(), 4);
}

TEST_F(Lighting, EachRendererHasItsOwnPlaceInItsLightmap) {
    Texture& lightmap = Asset::Make<Texture>("lightmap", 2, 1);
    // Keeps the two texels from blending where they meet.
    lightmap.SetFilter(TextureFilter::Nearest);
    lightmap.SetPixel(0, 0, {0.5f, 0, 0, 1});
    lightmap.SetPixel(1, 0, {0, 0.25f, 0, 1});
    RenderSettings::Current().lightmaps = {&lightmap};
    Material& material = MakeMaterial("Corvane/Diffuse");
    for (const float half : {0.0f, 0.5f}) {
        Renderer& square = Square(material, half * 8);
        square.lightmapIndex = 0;
        // Scale in the first two numbers, offset in the last two. The middle of a square, 0.5,
        // becomes 0.25 for the first and 0.75 for the second, the middles of the left and the
        // right texel.
        square.lightmapScaleOffset = {0.5f, 1, half, 0};
    }
    for (const int level : {Quality::kLow, Quality::kHigh}) {
        Quality::SetLevel(level);
        EXPECT_EQ(Calls(), 1);
        // Light from the map counts double: 0.5 in the texel shows as 1, and 0.25 in the next
        // square as 0.5.
        EXPECT_EQ(At(0), Color(1, 0, 0, 1));
        EXPECT_NEAR(At(4).g, 0.5f, 0.01f);
    }
    // The squares still carry index 0 when their lightmap is gone, and must neither vanish nor
    // fall into separate calls.
    DestroyNow(&lightmap);
    EXPECT_EQ(Calls(), 1) << "they are still drawn";
}

TEST_F(Lighting, TheFourLightsNearestToTheFocusShineOnTheirLayers) {
    Material& material = MakeMaterial("Standard");
    std::vector<Handle<Light>> lamps;
    for (const float x : {-6.0f, -3.0f, 0.0f, 3.0f, 6.0f}) {
        Square(material, x);
        lamps.emplace_back(&AddLamp(x));
    }
    Transform& player = SceneObject::Create("player").GetTransform();
    RenderSettings::Current().focus = &player;
    // Draws the row as text, a star for a lit square and a dot for a dark one, from left to right.
    // Five lamps compete for four places, so the one farthest from the player stays dark.
    const auto litFrom = [&](float playerX) {
        player.SetPosition({playerX, 0, 10});
        Engine::RunFrame();
        std::string lit;
        for (const float x : {-6.0f, -3.0f, 0.0f, 3.0f, 6.0f}) lit += At(x).r > 0.3f ? '*' : '.';
        return lit;
    };
    EXPECT_EQ(litFrom(-6), "****.");
    EXPECT_EQ(litFrom(6), ".****");
    // Shines on layer 5 alone, where no square is. It still takes one of the four places, so the
    // lamp at -6 stays out.
    lamps[3]->cullingMask = 1u << 5;
    EXPECT_EQ(litFrom(6), ".**.*");
    // The camera now sees layer 0 only. The masked lamp gives up its place, and the lamp at -6
    // moves in.
    eye->cullingMask = 1;
    EXPECT_EQ(litFrom(6), "***.*") << "one that lights no layer of the camera takes no place";
}

TEST_F(Lighting, RenderersChooseWhetherTheyCastAndTakeShadows) {
    eye->orthographic = false;
    Light& sun = SceneObject::Create("sun").Add<Light>();
    sun.kind = LightKind::Directional;
    sun.shadows = LightShadows::Hard;
    sun.GetTransform().SetEulerDegrees({0, 45, 0});
    Renderer& wall = Square(MakeMaterial("Standard"), 0, 10, 20);
    // The sun shines at 45 degrees between x and z. Going back 3 units in z from the middle of the
    // wall, (0, 0, 10), leads to (-3, 0, 7), the middle of the caster. Being 2 wide, it ends at x
    // = -2 and does not hide the wall's middle from the camera.
    Renderer& caster = Square(MakeMaterial("Standard"), -3, 7, 2);
    const auto isShaded = [] {
        Engine::RunFrame();
        return At(0).r < 0.1f;
    };
    EXPECT_TRUE(isShaded());
    Quality::SetLevel(Quality::kMiddle);
    EXPECT_FALSE(isShaded());
    Quality::SetLevel(Quality::kHigh);
    wall.receiveShadows = false;
    EXPECT_FALSE(isShaded());
    // Each switch is put back before the next is tried, so one cause at a time can explain the
    // missing shadow.
    wall.receiveShadows = true;
    caster.shadowCasting = ShadowCasting::Off;
    EXPECT_FALSE(isShaded());

    caster.GetTransform().SetEulerDegrees({0, 180, 0});  // its back to the sun
    caster.shadowCasting = ShadowCasting::On;
    EXPECT_FALSE(isShaded());
    // From behind, the square casts a shadow only when both sides count.
    caster.shadowCasting = ShadowCasting::TwoSided;
    EXPECT_TRUE(isShaded());
    caster.GetTransform().SetEulerDegrees({0, 0, 0});
    caster.shadowCasting = ShadowCasting::ShadowsOnly;
    EXPECT_TRUE(isShaded());
    EXPECT_FALSE(caster.IsVisible());
}

TEST_F(Lighting, AFogRangeWithoutLengthIsNoFog) {
    Square(MakeMaterial("Unlit", {1, 0, 0, 1}), 0);
    const float infinity = std::numeric_limits<float>::infinity();
    Shader::SetKeyword("CUSTOM_FOG_HEIGHT", true);
    Shader::SetGlobalColor("heightFogColor", {0, 1, 0, 1});
    // What a ramp with equal ends comes to: a division by zero in both numbers. Height times minus
    // infinity plus infinity is not a number at some heights, and the red must survive that.
    Shader::SetGlobalVector("custom_HeightFogParams", {0, 0, -infinity, infinity});
    Engine::RunFrame();
    EXPECT_EQ(At(0), Color(1, 0, 0, 1));
}

TEST_F(Lighting, WarmingUpCompilesWhatIsNotShownYet) {
    Square(MakeMaterial("Unlit", {1, 0, 0, 1}), 0);
    Material& later = MakeMaterial("Dissolve");
    // An inactive object is not drawn, so an ordinary frame gives no reason to compile its shader.
    Square(later, 4).Owner().SetActive(false);
    const ShaderProgram& program = *later.Program(ShaderVariant::kNoMainTexture);
    Engine::RunFrame();
    EXPECT_FALSE(program.IsCompiled());
    Drawing::WarmUp();
    Engine::RunFrame();
    EXPECT_TRUE(program.IsCompiled());
    // Warming up leaves no trace: the place of the inactive square stays black and no call is
    // added.
    EXPECT_EQ(At(4), Color(0, 0, 0, 1));
    EXPECT_EQ(Calls(), 1);
}

TEST_F(Lighting, EverySurfaceShaderCompilesInEachVariant) {
    using namespace ShaderVariant;
    int count = 0;
    for (const auto& [file, text] : ShaderFiles()) {
        if (file.starts_with("include/")) continue;
        // The shader's name is its file's path without the ending.
        Shader& shader = *Shader::Find(file.substr(0, file.rfind('.')));
        if (!shader.CastsShadows()) continue;
        ++count;
        const std::vector<ShaderName> keywords{"REALTIME_LIGHTING_ON", "CUSTOM_FOG_EXP2",
                                               "_HEIGHT_FOG_EXP"};
        for (const unsigned variant :
             {kShadows | kLightmap, kVertexLight | kLightmap, kShadowCaster | kSkinned,
              kVertexLight | kSkinned | kOneBone | kNoMainTexture}) {
            for (const int pass : shader.Passes()) {
                EXPECT_TRUE(shader.Program(keywords, variant, pass).Use())
                    << file << " " << variant;
            }
        }
    }
    // Guards against an empty or shrunken list, with which the loop would pass without testing
    // much.
    EXPECT_GE(count, 15);
    EXPECT_TRUE(Shader::Find("Corvane/Terrain-Splats-Bump-Texture")->IsSupported());
}

}  // namespace
}  // namespace engine
