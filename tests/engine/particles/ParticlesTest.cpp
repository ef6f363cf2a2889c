/*
 * Checks particle systems, trails and lines, partly by counting particles after direct Simulate or
 * Emit calls and partly by reading pixels, draw calls and allocations after whole engine frames.
 * Objects come from small JSON templates: Make fills in class and fields, places the copy and
 * gives it the shared additive material. Picture checks go from Run to At or IsLit, so frames have
 * to run before a pixel means anything. The expected places and colours follow from motion, size
 * and lifetime.
 */
#include <fmt/format.h>

#include <glm/geometric.hpp>

#include "engine/anim/ClipPlayer.h"
#include "engine/asset/Template.h"
#include "engine/particles/LineRenderer.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/particles/TrailRenderer.h"
#include "tests/engine/Allocations.h"
#include "tests/engine/draw/DrawingTest.h"

namespace engine {
namespace {

/// The camera sees 8 by 8 units of the plane z = 5, at 8 pixels a unit.
class ParticlesTest : public DrawingTest {
protected:
    ParticlesTest() {
        // The size is half the visible height: 4 units above and below the centre make 8 units, or
        // the 64 pixels that At counts on.
        eye->orthographic = true;
        eye->orthographicSize = 4;
    }

    // `fields` is the inside of a JSON object and needs at least one member, because a comma
    // precedes it. It is inserted as an argument of fmt::format, so its own braces stay single
    // while those of the format string are doubled.
    template <class T = ParticleSystem>
    T& Make(std::string_view fields, Vector3 position = {0, 0, 5}) {
        const SceneObject* source =
            ParseTemplate(fmt::format(R"({{"components": [{{"class": "{}", {}}}]}})",
                                      Class::Of<T>().Name(), fields),
                          "effect");
        T& made = *Instantiate(*source, position, kNoRotation).template Get<T>();
        made.SetSharedMaterial(additive.get());
        return made;
    }
    static void Run(int frames) {
        while (frames-- > 0) Engine::RunFrame();
    }
    static Color At(float x, float y) { return Pixel(ToInt(32 + x * 8), ToInt(32 + y * 8)); }
    // Looks at red alone, so whatever a test draws must contain red to be noticed.
    static bool IsLit(float x, float y) { return At(x, y).r > 0.02f; }

    Handle<Material> additive = &MakeMaterial("Additive");
};

TEST_F(ParticlesTest, EmitsByRatesBurstsAndLimitsWhateverTheFrameTime) {
    // The counts follow from the emitting time. A looping rate of 10.2 gives 20.4, so 20; with a
    // delay of 1.5 s, half a second at 10.5 gives 5. A burst of 3 repeated every 0.3 s starts at
    // 0, 0.3 and so on to 1.8, which is 7 times 3 = 21. A duration of zero still lets its burst
    // out once.
    const struct {
        const char* fields;
        int afterTwoSeconds;
    } cases[] = {
        {R"("rate": 10.2, "loop": true)", 20},
        {R"("rate": 10.5)", 10},
        {R"("rate": 10.5, "loop": true, "startDelay": 1.5)", 5},
        {R"("bursts": [{"count": 3}, {"time": 0.5, "count": 4}])", 7},
        {R"("bursts": [{"count": 3}], "duration": 0.3, "loop": true)", 21},
        {R"("bursts": [{"count": 3}], "duration": 0)", 3},
        {R"("rate": 1e30, "maxParticles": 7)", 7},
        {R"("rate": 10, "playAutomatically": false)", 0},
    };
    for (const auto& c : cases) {
        // The same two seconds pass as one big step, as 7 steps or as 240 steps of 1/120 s;
        // fractions of a particle must carry over between steps for the counts to agree.
        for (const int steps : {1, 7, 240}) {
            SCOPED_TRACE(fmt::format("{} in {} steps", c.fields, steps));
            // A lifetime of 9 s outlasts the two seconds, so no particle dies and the count equals
            // what was emitted.
            ParticleSystem& system = Make(fmt::format(R"("lifetime": 9, {})", c.fields));
            for (int i = 0; i < steps; ++i) system.Simulate(2.0f / static_cast<float>(steps));
            EXPECT_EQ(system.ParticleCount(), c.afterTwoSeconds);
        }
    }
}

TEST_F(ParticlesTest, ShapesKeepTheirLimitsAndASeedRepeats) {
    using Particle = ParticleSystem::Particle;
    const struct {
        const char* shape;
        bool (*holds)(const Particle&);
    } cases[] = {
        {R"({"kind": "Cone", "radius": 1, "angle": 30})",
         [](const Particle& p) {
             // Particles start on the flat base and fly within 30 degrees of up; the extra 0.1
             // absorbs rounding.
             return p.position.y == 0 && AngleBetween(p.velocity, kUp) < 30.1f;
         }},
        {R"({"kind": "Hemisphere", "radius": 2, "innerRadius": 1})",
         [](const Particle& p) {
             // Being within 0.5 of 1.5 means a distance between the inner radius 1 and the outer
             // radius 2.
             return p.position.y >= 0 && std::abs(glm::length(p.position) - 1.5f) < 0.501f;
         }},
        {R"({"kind": "Circle", "radius": 2})",
         [](const Particle& p) {
             // A product that is not negative means that the particle moves outwards, or starts at
             // the very centre.
             return p.velocity.y == 0 && glm::dot(p.position, p.velocity) >= 0;
         }},
        {R"({"kind": "Box", "size": [4, 0, 2]})",
         [](const Particle& p) {
             // The size is a full width, so the limits are half of 4 and half of 2.
             return std::abs(p.position.x) <= 2 && std::abs(p.position.z) <= 1;
         }},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.shape);
        ParticleSystem& system =
            Make(fmt::format(R"("seed": 5, "speed": [1, 2], "shape": {})", c.shape));
        system.Emit(200);
        EXPECT_TRUE(std::ranges::all_of(system.Particles(), c.holds));
        const Vector3 last = system.Particles().back().position;
        // Without this a shape that puts everything in one spot would pass the repeat check below.
        EXPECT_NE(system.Particles().front().position, last);
        // Restart has to rewind the random sequence too, so that the 200th particle lands exactly
        // where it did before.
        system.Restart();
        system.Emit(200);
        EXPECT_EQ(system.Particles().back().position, last);
    }
}

TEST_F(ParticlesTest, LocalParticlesFollowAndWorldOnesStayAndBothFallDown) {
    for (const bool isLocal : {true, false}) {
        // With frames of 1/60 s, one second of falling covers 4 * 1 * 1 / 2 = 2 units, hence the
        // checks at y = -2.
        ParticleSystem& system =
            Make(fmt::format(R"("bursts": [{{"count": 1}}], "lifetime": 1.5, "gravity": [0, -4, 0],
                                "space": "{}")",
                             isLocal ? "Local" : "World"));
        // Gravity is meant in world directions: a turned system must not send its local particle
        // sideways.
        system.GetTransform().SetEulerDegrees({0, 0, 90});
        // The particle has to be born at x = 0 before the system moves, or both spaces would look
        // alike.
        Run(1);
        system.GetTransform().SetPosition({2, 0, 5});
        Run(60);
        EXPECT_EQ(IsLit(2, -2), isLocal);
        EXPECT_EQ(IsLit(0, -2), !isLocal);
        // Now 92 frames have passed, just over the lifetime of 1.5 s. The dead particle also
        // leaves the picture dark for the second round.
        Run(31);
        EXPECT_FALSE(system.IsAlive());
    }
}

TEST_F(ParticlesTest, RampsFacingsAndSheetsShapeTheQuad) {
    // Points are chosen for the middle of life. A size growing from 0 to 8 is then 4, so the quad
    // reaches 2 units out: 1.8 is lit and 2.3 dark. With an acceleration of 4, the stretched one
    // has moved 0.5 and has a speed of 2. The sheet has run 0.75 / 2 = 0.375 of its four frames,
    // 1.5, which is the second frame.
    const struct {
        const char* fields;
        Vector2 lit, dark;
    } cases[] = {
        {R"("sizeOverLife": [[0, 0], [1, 8]])", {1.8f, 1.8f}, {2.3f, 0}},
        {R"("aspect": 6, "rotation": 45)", {1.5f, 1.5f}, {-1.5f, 1.5f}},
        {R"("size": 2, "pivot": [0.5, 0], "facing": "Upright")", {0, 1.7f}, {0, -0.3f}},
        {R"("facing": "Stretched", "stretch": 2, "gravity": [4, 0, 0])", {2.7f, 0}, {0.5f, 1}},
        {R"("size": 4, "sheet": {"columns": 2, "rows": 2, "cycles": 0.75})", {0, 0}, {3, 0}},
    };
    // Black but for its second frame, the upper right quarter.
    auto& sheet = Asset::Make<Texture>("sheet", 2, 2, TextureFormat::Rgba32, false);
    for (int i = 0; i < 4; ++i) sheet.SetPixel(i % 2, i / 2, i == 3 ? Color{} : Color{0, 0, 0, 1});
    // Blending between neighbouring pixels would let the black frames darken the one that is
    // looked at.
    sheet.SetFilter(TextureFilter::Nearest);
    sheet.Apply();
    for (const auto& c : cases) {
        SCOPED_TRACE(c.fields);
        ParticleSystem& system = Make(fmt::format(
            R"("bursts": [{{"count": 1}}], "colorOverLife": [[0, 1, 1, 0, 1], [1, 1, 0, 0, 1]], {})",
            c.fields));
        // The texture goes to the system's own material, because `additive` also serves the other
        // cases.
        if (system.sheet.rows > 1) system.OwnMaterial()->SetMainTexture(&sheet);
        Run(31);
        // Green falls from 1 to 0 over the life, so one half proves both the age and the colour
        // ramp, while red stays 1 for IsLit.
        EXPECT_NEAR(At(c.lit.x, c.lit.y).g, 0.5f, 0.02f);
        EXPECT_FALSE(IsLit(c.dark.x, c.dark.y));
        DestroyNow(&system.Owner());
    }
}

TEST_F(ParticlesTest, AdditiveThingsShareACallAndAllocateNothing) {
    Material& smoke = MakeMaterial("Effect/Alpha Blended");
    // The things stand at 20 depths. Systems 5 and 15 use the other material, so additive things
    // lie before, between and behind them.
    for (int i = 0; i < 20; ++i) {
        const Vector3 place(0, 0, 2 + i);
        auto& system =
            Make(R"("rate": 60, "loop": true, "prewarm": true, "maxParticles": 30)", place);
        if (i % 10 == 5) system.SetSharedMaterial(&smoke);
        Make<LineRenderer>(R"("positions": [[0, 0, 0], [1, 0, 0]])", place);
    }
    // The first 70 frames let the buffers reach their full size; from then on a frame must manage
    // with what it has.
    Run(70);
    const int before = Allocations();
    Run(70);
    EXPECT_EQ(Allocations(), before);
    EXPECT_EQ(Drawing::LastCounts().calls, 3);
}

TEST_F(ParticlesTest, ATrailFollowsShrinksAndDoesNotBridgeAReuse) {
    // The head moves 0.1 a frame from x = -3 to 3. Half a second is 30 frames, so the trail
    // reaches back 3 units, to about x = 0.
    auto& trail = Make<TrailRenderer>(R"("time": 0.5, "endWidth": 0)", {-3, 0, 5});
    for (int i = 0; i < 60; ++i) {
        trail.GetTransform().Translate({0.1f, 0, 0});
        Run(1);
    }
    // With a head 1 unit wide, the half width is about 0.47 at x = 2.8 and 0.17 at x = 1, so a
    // height of 0.3 is inside the first and outside the second.
    EXPECT_TRUE(IsLit(2.8f, 0.3f));
    EXPECT_TRUE(IsLit(1, 0));
    EXPECT_FALSE(IsLit(1, 0.3f));
    EXPECT_FALSE(IsLit(-0.3f, 0));
    // The object stands still for longer than the trail's time, so even the part near the head has
    // to fade.
    Run(32);
    EXPECT_FALSE(IsLit(2.8f, 0));

    // The object is switched on at its old place and moved before a frame runs. A trail that took
    // the old place as its first point would draw a line through x = 0.
    trail.Owner().SetActive(false);
    trail.Owner().SetActive(true);
    trail.GetTransform().SetPosition({-3, 0, 5});
    Run(2);
    EXPECT_FALSE(IsLit(0, 0));
}

TEST_F(ParticlesTest, AClipFadesTheMaterialOfOneLineAlone) {
    const char* fields = R"("positions": [[-3, 0, 0], [3, 0, 0]], "endColor": [1, 0, 0, 1])";
    auto& faded = Make<LineRenderer>(fields, {0, 2, 5});
    Make<LineRenderer>(fields);
    Clip& clip = Asset::Make<Clip>("fade");
    clip.length = 1;
    // Alpha goes from 1 to 0 in a second, so after 30 frames the animated line has half its red.
    // The other line was given the same material and must keep its full red.
    clip.fields = {{"", "Material", "_TintColor.a", Curve::Linear(0, 1, 1, 0)}};
    auto& player = faded.Owner().Add<ClipPlayer>();
    player.defaultClip = &clip;
    player.Play();
    Run(30);
    EXPECT_NEAR(At(0, 2).r, 0.5f, 0.02f);
    EXPECT_NEAR(At(0, 0).r, 1, 0.02f);
    // The line goes from white to red, and x = 1.5 is 4.5 / 6 = 0.75 of the way, which leaves a
    // quarter of the green.
    EXPECT_NEAR(At(1.5f, 0).g, 0.25f, 0.03f);
}

}  // namespace
}  // namespace engine
