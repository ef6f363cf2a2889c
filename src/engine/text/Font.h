#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/asset/Asset.h"
#include "engine/base/Delegate.h"
#include "engine/base/Math.h"
#include "engine/draw/assets/Texture.h"

namespace engine {

/// The shapes of letters, from a TTF or OTF file. Its box for missing letters stands for those that
/// it lacks. All glyphs that have been needed so far stand in one texture.
class Font final : public Asset {
public:
    /// In pixels.
    struct Glyph {
        Rect uv;
        Rect quad;  // around the pen on the base line; without area where nothing is seen
        float advance = 0;
        bool found = false;
    };

    /// Larger letters are drawn from glyphs of this size.
    static constexpr int kLargestSize = 128;

    /// Null, with a log line, when the bytes are no font.
    static Font* FromFile(std::string_view name, SharedBytes bytes);
    /// A bitmap font, whose glyphs are coloured parts of an image that it owns; see
    /// docs/formats.md. Letters that it lacks take no room. Throws `BadValue`.
    static Font* FromSheet(std::string_view name, SharedBytes bytes);
    /// What texts without a font of their own are drawn with; null until somebody sets it.
    static Font* Default();
    static void SetDefault(Font* font);

    /// Draws the glyph where it has not been yet. Valid until the next call.
    const Glyph& Get(char32_t letter, int size, bool bold = false, bool italic = false);
    /// The same without drawing: only `advance` and `found` are sure to be filled.
    const Glyph& Measure(char32_t letter, int size, bool bold = false, bool italic = false);
    /// The glyph at `uv` in the texture, grown by `radius` pixels to each side; its `quad` counts
    /// from that glyph's lower left corner. Null when `uv` is not one whole glyph, the radius is
    /// too large, or the texture had no room. Valid until the next call.
    const Glyph* OutlineOf(const Rect& uv, Vector2 radius);
    /// Makes sure that these glyphs are in the texture.
    void Prepare(std::u16string_view text, int size);
    /// Whole pixels; 0 for a missing letter.
    int Advance(char32_t letter, int size);
    /// Whether no letter of the text is drawn as the box for missing ones.
    bool CanDraw(std::string_view text) const;
    /// Cuts the text at the emoji that the font lacks: {"Hi ", "🙂", "!"}. Texts, which may be
    /// empty, and emoji take turns. Of an emoji that is made of several letters only the first is
    /// given.
    std::vector<std::string> SplitAtEmoji(std::string_view text) const;
    /// From one base line to the next, and from the top of a line to its base line.
    float LineHeight(int size) const;
    float Ascent(int size) const;

    /// Another one after each `textureRebuilt`.
    Texture& GlyphTexture();
    /// Grows with each rebuilding.
    unsigned TextureVersion() const;

    /// The texture was too small: glyphs have new places in a new one, and texts that show them
    /// must be made anew. Told with the font, in the middle of the `Get` that needed the room.
    static Multicast<void(Font*)> textureRebuilt;

    struct Data;
    /// For `FromFile`.
    explicit Font(std::unique_ptr<Data> data);
    ~Font() override;

private:
    void Dispose() override;

    std::unique_ptr<Data> data_;
};

/// The kinds "font" and "bitmap font" in bundles. Whoever starts the engine calls it.
void RegisterFontKind();

}  // namespace engine
