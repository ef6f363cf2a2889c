/*
 * Renders whole frames with small test effects, hooks and command buffers, then judges the result
 * by the colour of single pixels. The main camera clears to red and Rotate moves a colour one
 * channel on, so the final colour counts the steps taken: red for none, green for one, blue for
 * two. Effects and hooks get their behaviour from a std::function that the test supplies before it
 * runs a frame.
 */
#include <functional>

#include "engine/draw/shader/ShaderFiles.h"
#include "engine/post/CommandBuffer.h"
#include "engine/post/Graphics.h"
#include "engine/post/ImageEffect.h"
#include "tests/engine/draw/DrawingTest.h"

namespace engine {
namespace {

constexpr Color kRed{1, 0, 0, 1};
constexpr Color kGreen{0, 1, 0, 1};
constexpr Color kBlue{0, 0, 1, 1};

struct Effect final : ImageEffect {
    using Step = std::function<bool(RenderTexture&, const RenderTarget&)>;
    bool OnRenderImage(RenderTexture& source, const RenderTarget& destination) override {
        return step(source, destination);
    }
    Step step;
};

struct PreRender final : Component, PreRenderHook {
    void OnPreRender(Camera& camera) override { step(camera); }
    std::function<void(Camera&)> step;
};

class ImageEffects : public DrawingTest {
protected:
    ImageEffects() { eye->backgroundColor = kRed; }

    static Effect& AddEffect(Camera& camera, Effect::Step step) {
        Effect& effect = camera.Owner().Add<Effect>();
        effect.step = std::move(step);
        return effect;
    }

    /// Turns red into green and green into blue.
    static bool Rotate(RenderTexture& source, const RenderTarget& destination) {
        source.ReadBack();
        // One corner pixel stands for the whole source, so this suits only an image of a single
        // colour. Red {1,0,0} is written as {0,1,0}, green as {0,0,1}.
        const Color seen = source.GetPixel(0, 0);
        Graphics::Clear(destination, {seen.b, seen.r, seen.g, 1});
        return true;
    }
};

TEST_F(ImageEffects, EveryPassOfEveryShaderCompiles) {
    for (const auto& [file, text] : ShaderFiles()) {
        if (file.starts_with("include/")) continue;
        EXPECT_TRUE(Shader::Find(file.substr(0, file.rfind('.')))->IsSupported()) << file;
    }
}

TEST_F(ImageEffects, AnEffectThatFailsIsLeftOutOfTheChain) {
    const struct {
        const char* name;
        Effect::Step step;
        std::size_t logLines;
    } cases[] = {
        {"declines", [](auto&, auto&) { return false; }, 0},
        {"throws", [](auto&, auto&) -> bool { throw MissingObject(); }, 1},
        {"has no shader",
         [](auto& source, auto& destination) {
             return Graphics::Blit(source, destination, Asset::Make<Material>("none", nullptr));
         },
         0},
    };
    for (const auto& c : cases) {
        // Two Rotate effects stand beside the failing one, so red must end as blue wherever the
        // gap is, even when the last effect delivers nothing.
        for (int place = 0; place < 3; ++place) {
            SCOPED_TRACE(testing::Message() << c.name << " at " << place);
            std::vector<Effect*> effects;
            for (int i = 0; i < 3; ++i)
                effects.push_back(&AddEffect(*eye, i == place ? c.step : Rotate));
            Engine::RunFrame();
            EXPECT_EQ(Pixel(32, 32), kBlue);
            EXPECT_EQ(log.Take().size(), c.logLines);
            // Otherwise the Rotate effects of earlier rounds would stay on the camera and shift
            // the colour further.
            for (Effect* effect : effects) DestroyNow(effect);
        }
    }
}

TEST_F(ImageEffects, AnEffectMayDrawOverTheImage) {
    AddEffect(*eye, [](RenderTexture& source, const RenderTarget&) {
        // Paints the left 32 of 64 columns of the source itself; returning false then passes that
        // source on, paint included.
        Graphics::Clear(RenderTarget(&source, {0, 0, 32, 64}), kGreen);
        return false;
    });
    Engine::RunFrame();
    EXPECT_EQ(Pixel(16, 32), kGreen);
    EXPECT_EQ(Pixel(48, 32), kRed);
}

TEST_F(ImageEffects, TheImageArrivesWhenAnEffectDestroysItsCamera) {
    AddEffect(*eye, [&](RenderTexture& source, const RenderTarget& destination) {
        // The second effect dies with the camera, so one Rotate is left and green is expected, not
        // blue. The running effect still has to deliver its image.
        DestroyNow(&eye->Owner());
        return Rotate(source, destination);
    });
    AddEffect(*eye, Rotate);
    Engine::RunFrame();
    EXPECT_EQ(Pixel(32, 32), kGreen);
}

TEST_F(ImageEffects, AnOverlayCameraFiltersWhatLiesBelowItsViewportOnly) {
    Camera& overlay = SceneObject::Create("Overlay").Add<Camera>();
    overlay.depth = 1;
    // Colour is not cleared, so the effect receives the red of the main camera. The viewport
    // starts at column 32: column 31 stays red, column 32 turns green.
    overlay.clearFlags = ClearFlags::Depth;
    overlay.viewport = {0.5f, 0, 0.5f, 1};
    AddEffect(overlay, Rotate);
    Engine::RunFrame();
    EXPECT_EQ(Pixel(31, 32), kRed);
    EXPECT_EQ(Pixel(32, 32), kGreen);
}

TEST_F(ImageEffects, AHookRendersAnotherCameraButNotItsOwn) {
    RenderTexture& mirror = Asset::Make<RenderTexture>("mirror", 8, 8);
    Camera& other = SceneObject::Create("Other").Add<Camera>();
    other.SetEnabled(false);
    // Nothing passes the mask, so the mirror holds just the green background, which Rotate turns
    // into the blue seen on the square.
    other.cullingMask = 0;
    other.backgroundColor = kGreen;
    other.targetTexture = &mirror;
    AddEffect(other, Rotate);
    Material& screen = MakeMaterial("Unlit");
    screen.SetMainTexture(&mirror);
    Place(Mesh::Square(), &screen, {0, 0, 2});
    eye->Owner().Add<PreRender>().step = [&](Camera& camera) {
        other.Render();
        // A camera rendered from its own hook must not run that hook again, or the two would call
        // each other without end.
        camera.Render();
        EXPECT_EQ(Camera::Current(), &camera);
    };
    Engine::RunFrame();
    EXPECT_EQ(Pixel(32, 32), kBlue);
    EXPECT_EQ(Pixel(1, 1), kRed);
    EXPECT_EQ(Camera::Current(), nullptr);
}

TEST_F(ImageEffects, ACommandBufferAfterTheSkyReachesOnlyTransparentThings) {
    const auto place = [](const char* shader, float x) {
        Material& material = Asset::Make<Material>(shader, Shader::Find(shader));
        Texture& texture = Asset::Make<Texture>("halves", 2, 1);
        texture.SetFilter(TextureFilter::Nearest);
        texture.SetPixel(0, 0, kGreen);
        texture.SetPixel(1, 0, kBlue);
        material.SetMainTexture(&texture);
        material.SetKeyword("UNLIT", true);
        Place(Mesh::Square(), &material, {x, 0, 2});
    };
    place("Standard", -0.6f);
    place("Transparent", 0.6f);
    // Scale 0 with offset u makes the whole square sample one spot: 0.25 is the middle of the
    // green texel, 0.75 that of the blue one.
    const auto record = [&](CameraEvent event, float u) -> CommandBuffer& {
        auto& buffer = Asset::Make<CommandBuffer>("test");
        buffer.SetGlobalVector("_MainTexPlace", {0, 0, u, 0});
        eye->AddCommandBuffer(event, buffer);
        return buffer;
    };
    record(CameraEvent::BeforeScene, 0.25f);
    // The Standard square is already drawn with 0.25 by now, so just the Transparent one picks up
    // 0.75.
    CommandBuffer& late = record(CameraEvent::AfterSkybox, 0.75f);
    Engine::RunFrame();
    EXPECT_EQ(Pixel(16, 32), kGreen);
    EXPECT_EQ(Pixel(48, 32), kBlue);

    eye->RemoveCommandBuffer(CameraEvent::AfterSkybox, late);
    Engine::RunFrame();
    EXPECT_EQ(Pixel(48, 32), kGreen);
    // The global value would outlive this test, so scale 1 and offset 0 are set for those that
    // follow.
    Shader::SetGlobalVector("_MainTexPlace", {1, 1, 0, 0});
}

TEST_F(ImageEffects, EffectsTakeTheirStepInAFrameThatNobodySees) {
    int steps = 0;
    AddEffect(*eye, [&](auto&, const RenderTarget& destination) {
        ++steps;
        Graphics::Clear(destination, steps == 1 ? kGreen : kBlue);
        return true;
    });
    Engine::RunFrame();
    const std::size_t assets = Asset::Count();
    // The step runs again and paints blue, but the visible image must keep the green of the frame
    // before.
    Camera::RenderAll(/*isWatched=*/false);
    EXPECT_EQ(steps, 2);
    EXPECT_EQ(Pixel(32, 32), kGreen);
    EXPECT_EQ(Asset::Count(), assets);  // the pool had the target
}

}  // namespace
}  // namespace engine
