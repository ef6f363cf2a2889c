/*
 * Measures the outline of a single letter in drawn pixels, at several widths and while the font's
 * texture grows. The fixture makes a white letter with a red outline, and Thickness turns the
 * pixels of a row or column into a width. A new distance shows after the next Engine::RunFrame.
 */
#include "engine/ui/Label.h"
#include "engine/ui/MeshEffect.h"
#include "tests/engine/text/SampleFont.h"
#include "tests/engine/ui/WidgetTest.h"

namespace engine {
namespace {

constexpr Color kRed{1, 0, 0, 1};
constexpr Color kWhite{1, 1, 1, 1};

class OutlineTest : public WidgetTest {
protected:
    OutlineTest() {
        label->Set<&TextSettings::font>(font);
        label->Set<&TextSettings::size>(60);
        label->Set<&TextSettings::anchor>(TextAnchor::MiddleCenter);
        label->SetContent("I");
        outline->SetColor(kRed);
    }
    ~OutlineTest() override { DestroyNow(font.get()); }

    /// How much outline lies beside the letter, in pixels, on the row or column through its middle.
    float Thickness(bool isAcross) {
        float sum = 0;
        for (int i = 0; i < 100; ++i) {
            const Color pixel = isAcross ? Pixel(50 + i, 50) : Pixel(100, i);
            // Red counts 1, white and black count 0, and a pixel that is partly red counts as its
            // share. The sum holds both sides of the letter, hence the division by 2.
            sum += pixel.r - pixel.g;
        }
        return sum / 2;
    }

    // The order of these members matters: the outline is added to the object of the label, and the
    // constructor's body uses all three.
    Handle<Font> font = &LoadSampleFont();
    Handle<Label> label = &Add<Label>("name", {100, 50}, {200, 100});
    Handle<Outline> outline = &label->Owner().Add<Outline>();
};

TEST_F(OutlineTest, IsAsWideAsAskedAtOneMoreQuadForEachLetter) {
    for (const Vector2 distance : {Vector2(1, -1), Vector2(1.5f, 3), Vector2(-4, 0)}) {
        SCOPED_TRACE(distance.x);
        outline->SetDistance(distance);
        Engine::RunFrame();
        // Two quads of two triangles, one for the letter and one for its outline.
        EXPECT_EQ(Drawing::LastCounts().triangles, 4);
        EXPECT_EQ(Pixel(100, 50), kWhite);
        EXPECT_NEAR(Thickness(/*isAcross=*/true), std::abs(distance.x), 0.3f);
        EXPECT_NEAR(Thickness(/*isAcross=*/false), std::abs(distance.y), 0.3f);
    }
    outline->SetDistance({20, 0});  // too wide for the texture: copies
    Engine::RunFrame();
    EXPECT_EQ(Pixel(120, 50), kRed);
}

TEST_F(OutlineTest, IsCorrectInTheFrameInWhichTheGlyphTextureGrows) {
    Engine::RunFrame();
    const unsigned version = font->TextureVersion();
    // Each width is another glyph.
    for (int i = 0; i < 32 * 32 && font->TextureVersion() == version; ++i) {
        outline->SetDistance(Vector2(8) - Vector2(i % 32, i / 32) / 4.0f);
        Engine::RunFrame();
    }
    ASSERT_NE(font->TextureVersion(), version);
    EXPECT_EQ(Drawing::LastCounts().triangles, 4);
    EXPECT_EQ(Pixel(100, 50), kWhite);
    EXPECT_NEAR(Thickness(/*isAcross=*/true), outline->Distance().x, 0.3f);
}

}  // namespace
}  // namespace engine
