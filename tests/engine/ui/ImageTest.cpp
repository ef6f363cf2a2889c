/*
 * Draws one square Image with different settings and reads single pixels back to see what became
 * of them. The tests change a property, run a frame and compare colours; without Engine::RunFrame
 * in between, a pixel would still show the state before the change. The first test covers the
 * plain, sliced and tiled kinds with a small bordered sprite, the second the filled kind without a
 * sprite.
 */
#include "engine/ui/Image.h"
#include "tests/engine/ui/WidgetTest.h"

namespace engine {
namespace {

constexpr Color kRed{1, 0, 0, 1};
constexpr Color kGreen{0, 1, 0, 1};
constexpr Color kBlack{0, 0, 0, 1};

class ImageTest : public WidgetTest {
protected:
    /// 80 pixels wide and high, its lower left corner at 60, 10.
    ImageTest() : image(&AddBox("image", {100, 50}, {80, 80})) {}

    /// In parts of the image.
    static Color At(float x, float y) { return Pixel(60 + ToInt(x * 80), 10 + ToInt(y * 80)); }

    Handle<Image> image;
};

TEST_F(ImageTest, BordersKeepTheirSizeAndTilesRepeat) {
    // A red rim, two pixels wide, around a green middle with a black half.
    Texture& texture = Asset::Make<Texture>("frame", 8, 8);
    // Smooth filtering would mix colours where texels meet and spoil the exact counts below.
    texture.SetFilter(TextureFilter::Nearest);
    for (int y = 0; y < 8; ++y) {
        for (int x = 0; x < 8; ++x) {
            const bool isRim = std::min(x, y) < 2 || std::max(x, y) > 5;
            texture.SetPixel(x, y, isRim ? kRed : x < 4 ? kGreen : kBlack);
        }
    }
    texture.Apply();
    // The border of 2 is as wide as the rim, so the parts that keep their size are the red ones.
    image->SetSprite(&Asset::Make<Sprite>("frame", texture, Rect{0, 0, 8, 8}, Vector4(2)));
    // Counts on the row through the middle of the image, after a frame that draws the last change.
    const auto widthOf = [&](const Color& color) {
        Engine::RunFrame();
        int pixels = 0;
        for (int x = 0; x < 200; ++x) pixels += Pixel(x, 50) == color ? 1 : 0;
        return pixels;
    };
    // Stretched as a whole, a texel is 10 pixels wide, and the rim has two at either end: 4 * 10 =
    // 40.
    EXPECT_EQ(widthOf(kRed), 40);
    image->SetKind(Image::Kind::Sliced);
    EXPECT_EQ(widthOf(kRed), 4);
    // Between the borders 80 - 4 = 76 pixels remain, half of them green.
    EXPECT_EQ(widthOf(kGreen), 38);
    EXPECT_EQ(At(0.3f, 0.5f), kGreen);
    image->SetKind(Image::Kind::Tiled);
    // The middle is a tile of 4 pixels, 2 of them green. It fits 19 times into 76, which gives 38
    // again, but now in stripes.
    EXPECT_EQ(widthOf(kGreen), 38);
    EXPECT_EQ(Pixel(62, 50), kGreen);
    EXPECT_EQ(Pixel(64, 50), kBlack);
    EXPECT_EQ(Pixel(66, 50), kGreen);

    // Narrower than its borders they share what there is.
    image->SetKind(Image::Kind::Sliced);
    image->Rectangle().SetSizeDelta({2, 80});
    EXPECT_EQ(widthOf(kRed), 2);
    image->SetNativeSize();
    EXPECT_EQ(image->Rectangle().Size(), Vector2(8));
}

TEST_F(ImageTest, AFillBeginsWhereItIsTold) {
    using Fill = Image::Fill;
    // Both points lie close to the edge of the fill. At 0.3 from the left that edge is 24 pixels
    // in, and 0.27 and 0.33 are about 2 pixels to either side of it.
    const struct {
        const char* name;
        Fill method;
        int origin;
        bool clockwise;
        float amount;
        Vector2 last, next;  // what is just filled, and what is just not
    } cases[] = {
        {"from the left", Fill::Horizontal, 0, true, 0.3f, {0.27f, 0.5f}, {0.33f, 0.5f}},
        {"from the right", Fill::Horizontal, 1, true, 0.3f, {0.73f, 0.5f}, {0.67f, 0.5f}},
        {"from the top", Fill::Vertical, 1, true, 0.3f, {0.5f, 0.73f}, {0.5f, 0.67f}},
        {"around the lower left corner",
         Fill::Radial90,
         0,
         true,
         0.5f,
         {0.45f, 0.55f},
         {0.55f, 0.45f}},
        {"around the upper right corner, the other way",
         Fill::Radial90,
         2,
         false,
         0.5f,
         {0.45f, 0.55f},
         {0.55f, 0.45f}},
        {"around the foot", Fill::Radial180, 0, true, 0.5f, {0.45f, 0.9f}, {0.55f, 0.9f}},
        {"around the left side", Fill::Radial180, 1, true, 0.5f, {0.9f, 0.55f}, {0.9f, 0.45f}},
        {"around the middle from the top",
         Fill::Radial360,
         2,
         true,
         0.25f,
         {0.9f, 0.55f},
         {0.9f, 0.45f}},
        {"the other way", Fill::Radial360, 2, false, 0.75f, {0.9f, 0.45f}, {0.9f, 0.55f}},
    };
    image->SetKind(Image::Kind::Filled);
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        image->SetFillMethod(c.method);
        image->SetFillOrigin(c.origin);
        image->SetFillsClockwise(c.clockwise);
        image->SetFillAmount(c.amount);
        Engine::RunFrame();
        EXPECT_EQ(At(c.last.x, c.last.y), Color());
        EXPECT_EQ(At(c.next.x, c.next.y), kBlack);
        // A full image must cover the point that was bare, and an empty one must bare the point
        // that was covered.
        image->SetFillAmount(1);
        Engine::RunFrame();
        EXPECT_EQ(At(c.next.x, c.next.y), Color());
        image->SetFillAmount(0);
        Engine::RunFrame();
        EXPECT_EQ(At(c.last.x, c.last.y), kBlack);
    }
}

}  // namespace
}  // namespace engine
