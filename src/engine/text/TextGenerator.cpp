/*
 * Turns a laid out text into vertices, lines and cursor places. Populate lets the shared layout
 * choose size and line breaks, then places its letters, and does so again if the glyph texture was
 * rebuilt meanwhile. While placing, the number of characters so far is the next unit to fill: Hide
 * fills the gaps that markup leaves, Put adds one unit, and SetCorners then spreads the vertices
 * of what is seen. The preferred sizes use the same layout without placing anything.
 */
#include "engine/text/TextGenerator.h"

#include <algorithm>
#include <cmath>

#include "engine/text/TextLayout.h"

namespace engine {

namespace {

/// One for all texts: its lists keep their room.
TextLayout& SharedLayout() {
    // It is not deleted, so no destructor runs at exit. Every run overwrites the result of the one
    // before, which must be read until then; nothing locks it.
    static auto& layout = *new TextLayout;
    return layout;
}

/// What is seen of a letter.
struct GlyphQuad {
    Rect rect;
    Rect uv;
    Color32 color;
};

/// With the pen at 0. Without width when there is nothing to see.
GlyphQuad QuadOf(const TextLayout::Letter& letter, const TextLayout::Style& style, Font* font) {
    if (letter.code == TextLayout::kBox) {
        // A box needs no font. It is transparent, but has an area, so its vertices tell where it
        // stands.
        return {{0, -style.descent, letter.width, style.ascent + style.descent}, {}, {0, 0, 0, 0}};
    }
    if (font == nullptr || letter.code == 0 || letter.code == U'\n') return {};
    const Font::Glyph& glyph = font->Get(letter.code, style.pixels, style.bold, style.italic);
    const float scale = style.scale;
    return {{glyph.quad.x * scale, glyph.quad.y * scale, glyph.quad.width * scale,
             glyph.quad.height * scale},
            glyph.uv,
            PackColor(style.color)};
}

/// Corners in the order of the generator.
void SetCorners(UiVertex* corners, const GlyphQuad& quad, Vector2 pen) {
    const auto& [rect, uv, color] = quad;
    for (int i = 0; i < 4; ++i) {
        // Counting from 0, corners 1 and 2 are on the right, 0 and 1 at the top.
        const auto right = static_cast<float>(i == 1 || i == 2);
        const auto top = static_cast<float>(i < 2);
        corners[i].position = {pen.x + rect.x + rect.width * right,
                               pen.y + rect.y + rect.height * top, 0};
        corners[i].uv0 = {uv.x + uv.width * right, uv.y + uv.height * top};
        corners[i].color = color;
    }
}

}  // namespace

/// Where the pen stands.
struct TextGenerator::Place {
    std::size_t line = 0;
    float x = 0;
    float base = 0;
    float edge = 0;  // of the letter there, which may begin left of the pen
};

void TextGenerator::Populate(std::u16string_view text, const TextSettings& settings) {
    Font* font = settings.FontOrDefault();
    const auto version = [&] { return font != nullptr ? font->TextureVersion() : 0; };
    // No lines means that nothing was made yet. The version counts because a rebuilt texture makes
    // the old texture coordinates wrong even for an unchanged text.
    if (!lines_.empty() && text == text_ && settings == settings_ && font == font_.get() &&
        textureVersion_ == version()) {
        return;
    }
    text_ = text;
    settings_ = settings;
    font_ = font;

    TextLayout& layout = SharedLayout();
    layout.Fit(text_, settings_);
    // A glyph that finds no room moves those before it. One text alone can hardly do that twice.
    for (int tries = 0; tries < 3; ++tries) {
        // Read before placing: if it differs afterwards, glyphs fetched early in the pass have
        // outdated places. Only the placing is repeated, the layout stays.
        textureVersion_ = version();
        PlaceLetters(layout, font);
        if (textureVersion_ == version()) break;
    }
}

void TextGenerator::PlaceLetters(const TextLayout& layout, Font* font) {
    vertices_.assign(text_.size() * 4, UiVertex());
    characters_.clear();
    lines_.clear();

    const Vector2 extents = settings_.extents;
    std::size_t count = 0;
    float height = 0;
    for (const TextLayout::Line& line : layout.Lines()) {
        // The first line is kept even when it is too high, so the access to the last counted line
        // below is valid.
        if (settings_.cutHeight && count > 0 && height + line.Height() > extents.y) break;
        height += line.Height() * settings_.lineSpacing;
        ++count;
    }
    // The last line counts without spacing: two lines of 20 with a spacing of 1.5 give 60 - 10 =
    // 50.
    height += layout.Lines()[count - 1].Height() * (1 - settings_.lineSpacing);

    const int anchor = static_cast<int>(settings_.anchor);
    // Three columns by three rows: an anchor of 5 gives 1 across, the right edge, and 0.5 down,
    // the middle.
    const float across = static_cast<float>(anchor % 3) / 2;
    const float down = static_cast<float>(anchor / 3) / 2;
    // Whole pixels are sharp.
    const float pixels = settings_.pixelsPerUnit > 0 ? settings_.pixelsPerUnit : 1;
    const auto sharp = [&](float length) { return std::round(length * pixels) / pixels; };

    // From the upper edge down by a share of the free height. With a height of 100, the pivot at
    // 0.5, a text of 40 and the middle anchor this is 50 - 30 = 20, so the text reaches from 20 to
    // -20.
    float top = extents.y * (1 - settings_.pivot.y) - (extents.y - height) * down;
    Place pen;
    for (std::size_t i = 0; i < count; ++i) {
        const TextLayout::Line& line = layout.Lines()[i];
        lines_.push_back({-1, line.Height(), top, line.width});
        Place next{i, sharp((extents.x - line.width) * across - extents.x * settings_.pivot.x),
                   sharp(top - line.ascent), 0};
        for (std::size_t at = line.begin; at < line.end; ++at) {
            const TextLayout::Letter& letter = layout.Letters()[at];
            const GlyphQuad quad = QuadOf(letter, layout.Styles()[letter.style], font);
            next.edge = next.x + std::min(quad.rect.x, 0.0f);
            // Fills the units skipped since the last letter. Before the first one there is no
            // earlier place, so the new one serves for both.
            Hide(letter.unit, characters_.empty() ? next : pen, next);
            Put(next, letter.width);
            characters_.back().isBox = letter.code == TextLayout::kBox;
            if (quad.rect.width > 0) {
                // Must follow Put, which lays all four vertices on one point.
                SetCorners(&vertices_[letter.unit * std::size_t{4}], quad, {next.x, next.base});
            }
            next.x += letter.width;
            next.edge = next.x;
            pen = next;
        }
        top -= line.Height() * settings_.lineSpacing;
    }
    // What was cut off.
    Hide(text_.size() + 1, pen, pen);
}

void TextGenerator::Hide(std::size_t end, const Place& before, const Place& after) {
    // A tag that opens something belongs to what follows.
    bool opens = false;
    while (characters_.size() < end) {
        const std::size_t unit = characters_.size();
        // Holds until the next tag begins, so all units of a tag go to the same side: in "a<b>c"
        // the three units of the tag stand at c.
        if (unit + 1 < text_.size() && text_[unit] == u'<') opens = text_[unit + 1] != u'/';
        Put(opens ? after : before);
    }
}

void TextGenerator::Put(const Place& place, float width) {
    const std::size_t unit = characters_.size();
    Line& line = lines_[place.line];
    if (line.firstUnit < 0) line.firstUnit = static_cast<int>(unit);
    characters_.push_back({{place.x, line.top}, width});
    // The end of the text has a character but no vertices.
    if (unit == text_.size()) return;
    for (std::size_t i = unit * 4; i < unit * 4 + 4; ++i) {
        vertices_[i].position = {place.edge, place.base, 0};
    }
}

float TextGenerator::PreferredWidth(std::u16string_view text, const TextSettings& settings) {
    // Run leaves out best fit and dots, so this is the width at the size that was set.
    SharedLayout().Run(text, settings, TextLayout::kNoWrap);
    return SharedLayout().Width();
}

float TextGenerator::PreferredHeight(std::u16string_view text, const TextSettings& settings) {
    SharedLayout().Run(text, settings, TextLayout::WrapWidth(settings));
    return SharedLayout().Height(settings.lineSpacing);
}

}  // namespace engine
