/*
 * Measures glyphs and draws them on demand into one texture per font, from a scalable font file
 * through FreeType or from a ready image with a description. `Measure` only fills the cache of
 * sizes, while `Get` also draws and `OutlineOf` derives a thicker shape from what was drawn. When
 * the texture is full it doubles in height, or is emptied at its largest. Either makes earlier
 * texture coordinates wrong, so `textureRebuilt` is called and users must ask for their glyphs
 * again.
 */
#include "engine/text/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include <algorithm>
#include <array>
#include <cmath>
#include <cstddef>
#include <cstdint>
#include <glm/common.hpp>
#include <map>
#include <optional>
#include <string>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/asset/Bundle.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/base/Time.h"
#include "engine/lua/LuaStack.h"
#include "engine/text/Coverage.h"
#include "engine/text/Letters.h"

namespace engine {

namespace {

constexpr int kTextureWidth = 2048;
// The height doubles from here: 256, 512, 1024, 2048. `MakeRoom` compares for equality with the
// last one, so the two must stay a power of two apart.
constexpr int kFirstHeight = 256;
constexpr int kLastHeight = 2048;  // every device can draw that
/// Then all are forgotten: texts from other players may ask for any letter in any size.
constexpr std::size_t kMaxGlyphs = 100'000;
/// And a text that asks for more than a texture holds may not have all texts made anew in each
/// frame: what finds no room so soon after a new beginning is not seen.
constexpr int kFramesBetween = 60;
constexpr float kWidestOutline = 8;  // pixels
// A width of 1.3 becomes 1.25, so a glyph has at most 33 different radii in each direction, from 0
// to 8.
constexpr float kOutlineSteps = 4;   // per pixel; a tweened width must not flood the texture

using Face = std::unique_ptr<FT_FaceRec, decltype(&FT_Done_Face)>;

// Made at the first call and kept until the process ends, because the faces belong to it.
FT_Library Library() {
    static const FT_Library library = [] {
        FT_Library made = nullptr;
        FT_Init_FreeType(&made);
        return made;
    }();
    return library;
}

/// Loads the outline of a glyph into the face's slot; false when that fails.
bool LoadOutline(FT_Face face, FT_UInt index, int size, bool bold, bool italic) {
    const auto pixels = static_cast<FT_UInt>(size);
    // The face keeps its last size, so it is set only when another one is asked for.
    if (face->size->metrics.y_ppem != pixels && FT_Set_Pixel_Sizes(face, 0, pixels) != 0) {
        return false;
    }
    // Bitmaps embedded in the font are passed over, since only an outline can be emboldened and
    // slanted below.
    if (FT_Load_Glyph(face, index, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT) != 0) return false;
    if (face->glyph->format != FT_GLYPH_FORMAT_OUTLINE) return false;
    if (bold) {
        // FreeType counts in 64ths of a pixel here. At size 48 the strength is 128, or 2 pixels,
        // and the advance grows by as much so that bold letters do not touch.
        const FT_Pos strength = size * 64 / 24;
        FT_Outline_Embolden(&face->glyph->outline, strength);
        face->glyph->advance.x += strength;
    }
    if (italic) {
        // In 16.16 fixed point: x moves right by about 0.215 of the height above the baseline. The
        // shift after it is a sixteenth of the size, 2 pixels to the left at size 32.
        const FT_Matrix slant{0x10000, 0x3700, 0, 0x10000};
        FT_Outline_Transform(&face->glyph->outline, &slant);
        FT_Outline_Translate(&face->glyph->outline, -size * 64 / 16, 0);  // stays in the middle
    }
    return true;
}

/// With an empty pixel around it, so that its edges stay smooth when it is drawn turned or scaled.
Coverage CoverageOf(const FT_Bitmap& bitmap) {
    const int width = static_cast<int>(bitmap.width);
    const int height = static_cast<int>(bitmap.rows);
    Coverage coverage(width + 2, height + 2);
    for (int y = 0; y < height; ++y) {
        const std::uint8_t* row = bitmap.buffer + std::ptrdiff_t{y} * bitmap.pitch;
        for (int x = 0; x < width; ++x) {
            // FreeType's first row is the top one, but row 0 is the bottom one here. Of 10 rows
            // the first goes to row 10 and the last to row 1, which leaves rows 0 and 11 empty.
            coverage.Set(x + 1, height - y, static_cast<float>(row[x]) / 255);
        }
    }
    return coverage;
}

/// No place for a box, also in fonts that lack it.
bool IsBlank(char32_t letter) { return IsSpace(letter) || letter == 0xA0; }

Handle<Font>& DefaultFont() {
    static Handle<Font> font;
    return font;
}

// The bundle takes a function that returns an `Object*`, so these two wrap the makers, which
// return a `Font*`.
Object* MakeFont(const std::string& name, const SharedBytes& bytes) {
    return Font::FromFile(name, bytes);
}

Object* MakeBitmapFont(const std::string& name, const SharedBytes& bytes) {
    return Font::FromSheet(name, bytes);
}

/// The glyphs of a bitmap font, for a font size of 1. They stand on the bottom of their line.
struct GlyphSheet {
    // Lengths are kept per unit of font size, and `At` multiplies them. The lower left corner of
    // each quad is 0 and the texture part does not depend on the size, so neither needs scaling.
    std::unordered_map<char32_t, Font::Glyph> glyphs;
    float lineHeight = 0;
    Font::Glyph scaled;

    /// Valid until the next call.
    const Font::Glyph& At(char32_t letter, int size) {
        const auto found = glyphs.find(letter);
        scaled = found != glyphs.end() ? found->second : Font::Glyph();
        for (float* length : {&scaled.quad.width, &scaled.quad.height, &scaled.advance}) {
            *length *= static_cast<float>(size);
        }
        return scaled;
    }
};

const ValueMap& AsMap(const Value& value) {
    const auto* map = value.If<std::shared_ptr<const ValueMap>>();
    if (map == nullptr) throw BadValue("a map is missing in a bitmap font");
    return **map;
}

/// `{"size": 40, "glyphs": {"7": [x, y, width, height, advance]}}`, in pixels from the upper left.
GlyphSheet ReadSheet(std::string_view json, Vector2 imageSize) {
    const Value description = ParseJson(json);
    float size = 0;
    Value places;
    for (const auto& [key, value] : AsMap(description)) {
        if (key == "size") size = value.Number<float>();
        if (key == "glyphs") places = value;
    }
    // Written as a negation so that NaN is refused too. A missing size stays 0 and ends here,
    // before anything is divided by it.
    if (!(size >= 1)) throw BadValue("a bitmap font has no size");
    GlyphSheet sheet;
    for (const auto& [text, place] : AsMap(places)) {
        const auto numbers = Bind<std::vector<float>>::From(place);
        if (text.empty() || numbers.size() != 5) throw BadValue("a glyph has five numbers");
        // The description counts from the top, texture coordinates from the bottom. In an image of
        // 200 by 100 with size 40, `[50, 20, 20, 40, 24]` gives a corner of 0.25 and 0.2, a part
        // of 0.1 by 0.4, and so a `uv.y` of 1 - 0.2 - 0.4 = 0.4. The quad is 0.5 by 1 and the
        // advance 0.6.
        const Vector2 corner = Vector2(numbers[0], numbers[1]) / imageSize;
        const Vector2 pixels(numbers[2], numbers[3]);
        const Vector2 part = pixels / imageSize;
        std::size_t unit = 0;
        sheet.glyphs[TakeLetter(ToUtf16(text), unit)] = {
            .uv = {corner.x, 1 - corner.y - part.y, part.x, part.y},
            .quad = {0, 0, pixels.x / size, pixels.y / size},
            .advance = numbers[4] / size,
            .found = true};
        sheet.lineHeight = std::max(sheet.lineHeight, pixels.y / size);
    }
    return sheet;
}

}  // namespace

// Holds either a sheet, whose texture is the finished image, or a face, whose texture is filled
// shelf by shelf. `glyphs`, `outlines` and `shelves` all describe the present texture and must
// change together with it.
struct Font::Data {
    struct Entry : Glyph {
        // Means that there is nothing left to try: also set for blanks and after a failure, so
        // that `Get` does not repeat the work in each frame.
        bool isDrawn = false;
    };
    /// A row of glyphs of about the same height.
    struct Shelf {
        int bottom;
        int height;
        int used;  // from the left
    };
    /// Left, bottom, width and height of a glyph in the texture, in pixels.
    using Cell = std::array<int, 4>;
    struct Outlined : Glyph {
        // Already rounded to steps of a quarter, so it can be compared for equality.
        Vector2 radius;
    };

    std::optional<GlyphSheet> sheet;  // in place of a face
    SharedBytes file;                 // the face reads it as long as it lives
    // Must stay below `file`: members are destroyed in reverse order, so the face goes before the
    // bytes it reads.
    Face face{nullptr, &FT_Done_Face};
    std::unordered_map<std::uint64_t, Entry> glyphs;
    std::map<Cell, std::vector<Outlined>> outlines;  // has a key for each glyph that is drawn
    Handle<Texture> texture;                         // goes with the font
    std::vector<Shelf> shelves;
    unsigned textureVersion = 0;
    // Starts so far back that even frame 0 may begin anew: 0 - (-60) is not less than 60.
    int begunInFrame = -kFramesBetween;

    // Leaves the old texture alone, because `MakeRoom` still has to copy from it. Callers destroy
    // it.
    void NewTexture(int height) {
        texture = &Asset::Make<Texture>("glyphs", kTextureWidth, height, TextureFormat::Alpha8);
        texture->SetWrap(TextureWrap::Clamp);
        ++textureVersion;
    }

    // Ends the life of each `Entry` and `Outlined`, so references to them must not be used
    // afterwards.
    void BeginAnew(int height) {
        if (Texture* old = texture.get()) DestroyNow(old);
        NewTexture(height);
        shelves.clear();
        glyphs.clear();
        outlines.clear();
    }

    Entry& Measured(char32_t letter, int size, bool bold, bool italic) {
        // The size has bits 2 to 15 and must stay below 16384, or it would run into the letter. A
        // bold `A` of size 20 has the key 65 * 65536 + 80 + 2 = 4259922.
        const std::uint64_t key = std::uint64_t{letter} << 16 |
                                  static_cast<std::uint64_t>(size) << 2 | (bold ? 2u : 0u) |
                                  (italic ? 1u : 0u);
        const auto [place, isNew] = glyphs.try_emplace(key);
        Entry& entry = place->second;
        if (!isNew) return entry;
        const FT_UInt index = FT_Get_Char_Index(face.get(), letter);
        entry.found = index != 0;
        if (!entry.found && IsBlank(letter)) {
            // A blank that the font lacks is a quarter of the size wide, 5 pixels at size 18, and
            // the ideographic space is as wide as the size. Other missing letters go on with index
            // 0, the font's box, while `found` stays false.
            entry.advance = std::ceil(static_cast<float>(size) / (letter == 0x3000 ? 1 : 4));
            entry.isDrawn = true;
        } else if (LoadOutline(face.get(), index, size, bold, italic)) {
            // Rounds 64ths to whole pixels: 610 becomes 642 >> 6 = 10.
            entry.advance = static_cast<float>((face->glyph->advance.x + 32) >> 6);
        }
        return entry;
    }

    /// Letters that a bitmap font lacks take no room, and so do some in each font.
    bool CanDraw(char32_t letter) const {
        return sheet || IsZeroWidth(letter) || IsBlank(letter) ||
               FT_Get_Char_Index(face.get(), letter) != 0;
    }

    /// Where an image of that size fits into the texture; null when it is full.
    Shelf* Room(int width, int height) {
        for (Shelf& shelf : shelves) {
            // The image must fill at least three quarters of the shelf's height, so that low
            // glyphs do not waste tall shelves: one of height 20 takes 15 to 20.
            const bool fits = height <= shelf.height && height * 4 >= shelf.height * 3;
            if (fits && shelf.used + width <= kTextureWidth) return &shelf;
        }
        const int bottom = shelves.empty() ? 0 : shelves.back().bottom + shelves.back().height;
        // Rounded up to a multiple of 4, so 17 opens a shelf of 20 and slightly taller glyphs can
        // join it.
        height = (height + 3) / 4 * 4;
        if (bottom + height > texture->Height()) return nullptr;
        return &shelves.emplace_back(Shelf{bottom, height, 0});
    }

    /// Makes the texture larger, or begins it anew when it may not grow. False when neither may be.
    bool MakeRoom() {
        Texture* old = texture.get();
        if (old->Height() == kLastHeight) {
            const int now = Time::FrameCount();
            // After a new beginning in frame 100 this refuses until frame 159. A frame count lower
            // than the remembered one does not block.
            if (now >= begunInFrame && now - begunInFrame < kFramesBetween) return false;
            begunInFrame = now;
            BeginAnew(kLastHeight);
            return true;
        }
        NewTexture(old->Height() * 2);
        texture->SetPixels(old->Pixels());  // the rows stay, with new ones on top
        DestroyNow(old);
        // Pixels keep their place while the height doubles: row 64 is at 0.25 of 256 and at 0.125
        // of 512. The width never changes, so x stays. Shelves and cells count in pixels and stay
        // valid.
        const auto halve = [](Glyph& glyph) {
            glyph.uv.y /= 2;
            glyph.uv.height /= 2;
        };
        for (auto& [key, entry] : glyphs) halve(entry);
        for (auto& [cell, list] : outlines) std::ranges::for_each(list, halve);
        return true;
    }

    Vector2 TextureSize() const { return Vector2(kTextureWidth, texture->Height()); }

    // Rounding undoes the small errors of the division by the texture's size. The coordinates must
    // belong to the present texture; older ones lead to another cell.
    Cell CellAt(const Rect& uv) const {
        const Vector2 size = TextureSize();
        const auto whole = [](float pixels) { return ToInt(std::round(pixels)); };
        return {whole(uv.x * size.x), whole(uv.y * size.y), whole(uv.width * size.x),
                whole(uv.height * size.y)};
    }

    Coverage Read(const Cell& cell) const {
        const auto [left, bottom, width, height] = cell;
        Coverage coverage(width, height);
        for (int y = 0; y < height; ++y) {
            for (int x = 0; x < width; ++x) {
                coverage.Set(x, y, texture->GetPixel(left + x, bottom + y).a);
            }
        }
        return coverage;
    }

    /// Puts the image into the texture, and gives it as a glyph with its lower left at `corner`.
    /// False when the texture is full.
    bool Draw(Glyph& glyph, const Coverage& coverage, Vector2 corner) {
        // When there is no room the glyph is left as it was, so the caller can make room and try
        // again.
        Shelf* shelf = Room(coverage.Width(), coverage.Height());
        if (shelf == nullptr) return false;
        for (int y = 0; y < coverage.Height(); ++y) {
            for (int x = 0; x < coverage.Width(); ++x) {
                texture->SetPixel(shelf->used + x, shelf->bottom + y, {1, 1, 1, coverage.At(x, y)});
            }
        }
        texture->Apply();
        const Vector2 size(coverage.Width(), coverage.Height());
        const Vector2 uvCorner = Vector2(shelf->used, shelf->bottom) / TextureSize();
        const Vector2 uvSize = size / TextureSize();
        glyph.uv = {uvCorner.x, uvCorner.y, uvSize.x, uvSize.y};
        glyph.quad = {corner.x, corner.y, size.x, size.y};
        // Comes last, because the pixels and the coordinates above start at the old value.
        shelf->used += coverage.Width();
        return true;
    }
};

// Called once the new texture is in place, so that listeners can fetch glyphs from it at once.
Multicast<void(Font*)> Font::textureRebuilt;

Font::Font(std::unique_ptr<Data> data) : data_(std::move(data)) {}
// Defined here because `Data` is complete only in this file, and the `unique_ptr` needs that to
// delete it.
Font::~Font() = default;

void Font::Dispose() {
    // The texture is an asset of its own and would otherwise outlive the font. There is none if no
    // glyph was ever drawn.
    if (Texture* texture = data_->texture.get()) DestroyNow(texture);
    Asset::Dispose();
}

Font* Font::FromFile(std::string_view name, SharedBytes bytes) {
    auto data = std::make_unique<Data>();
    // FreeType does not copy the file, so the bytes move to their lasting owner before the face is
    // opened on them.
    data->file = std::move(bytes);
    FT_Face face = nullptr;
    const auto* begin = reinterpret_cast<const FT_Byte*>(data->file.View().data());
    const auto size = static_cast<FT_Long>(data->file.Size());
    if (FT_New_Memory_Face(Library(), begin, size, 0, &face) != 0) {
        Log::Error("there is no font in " + std::string(name));
        return nullptr;
    }
    // From here on the face is released with `data`, also on the early return below.
    data->face.reset(face);
    if (!FT_IS_SCALABLE(face)) {
        Log::Error("the letters have only one size in " + std::string(name));
        return nullptr;
    }
    return &Make<Font>(std::string(name), std::move(data));
}

Font* Font::FromSheet(std::string_view name, SharedBytes bytes) {
    // The description, a zero byte and the image file.
    const std::string_view all = bytes.View();
    // The first zero byte is the border, since JSON text contains none. The image after it may
    // have more.
    const std::size_t end = all.find('\0');
    if (end == std::string_view::npos) throw BadValue("a bitmap font has no image");
    Texture* image = Texture::FromImage(name, bytes.Part(all.substr(end + 1)));
    if (image == nullptr) return nullptr;
    auto data = std::make_unique<Data>();
    data->texture = image;
    try {
        data->sheet = ReadSheet(all.substr(0, end), Vector2(image->Width(), image->Height()));
    } catch (const std::exception&) {
        // No font exists yet whose `Dispose` would destroy the image, so it is done here before
        // the error goes on.
        DestroyNow(image);
        throw;
    }
    return &Make<Font>(std::string(name), std::move(data));
}

Font* Font::Default() { return DefaultFont().get(); }
void Font::SetDefault(Font* font) { DefaultFont() = font; }

// Needs no texture. The result for a bitmap font lasts until the next call, as all its letters
// share one slot.
const Font::Glyph& Font::Measure(char32_t letter, int size, bool bold, bool italic) {
    if (data_->sheet) return data_->sheet->At(letter, size);
    return data_->Measured(letter, std::clamp(size, 1, kLargestSize), bold, italic);
}

const Font::Glyph& Font::Get(char32_t letter, int size, bool bold, bool italic) {
    if (data_->sheet) return data_->sheet->At(letter, size);
    if (!data_->texture) data_->BeginAnew(kFirstHeight);
    // Letters that were only measured count too, as they share the map.
    if (data_->glyphs.size() > kMaxGlyphs) {
        data_->BeginAnew(kLastHeight);
        textureRebuilt(this);
    }
    size = std::clamp(size, 1, kLargestSize);
    Data::Entry& entry = data_->Measured(letter, size, bold, italic);
    if (entry.isDrawn) return entry;
    // Set before the attempts below, so that each early return leaves the glyph marked as done.
    entry.isDrawn = true;
    FT_Face face = data_->face.get();
    // Loaded again even if just measured: the face has a single slot, which may hold another
    // letter by now.
    if (!LoadOutline(face, FT_Get_Char_Index(face, letter), size, bold, italic)) return entry;
    if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL) != 0) return entry;
    const int width = static_cast<int>(face->glyph->bitmap.width) + 2;
    const int height = static_cast<int>(face->glyph->bitmap.rows) + 2;
    // 2 is the padding alone, so there is nothing to see. What is larger than the largest texture
    // would not fit however often room is made.
    if (width == 2 || height == 2 || width > kTextureWidth || height > kLastHeight) return entry;
    // `bitmap_top` is the height of the top edge above the baseline. With 10 rows and a top of 8
    // the glyph ends at -2, and with its padding at 8 - 12 + 1 = -3.
    const Vector2 corner(face->glyph->bitmap_left - 1, face->glyph->bitmap_top - height + 1);
    if (data_->Draw(entry, CoverageOf(face->glyph->bitmap), corner)) {
        // The empty list marks the cell as a drawn glyph, without which `OutlineOf` would not
        // accept it.
        data_->outlines.try_emplace(data_->CellAt(entry.uv));
        return entry;
    }
    entry.isDrawn = false;
    if (!data_->MakeRoom()) {
        entry.isDrawn = true;
        return entry;
    }
    textureRebuilt(this);
    // `entry` may be gone after `MakeRoom`, so everything starts over. This ends, since each round
    // has a larger or emptied texture, or is refused room.
    return Get(letter, size, bold, italic);
}

// Null for bitmap fonts, whose cells are never entered, and for radii that are too wide or NaN.
// The pointer lasts until another outline of the same glyph is added, as the list may move.
const Font::Glyph* Font::OutlineOf(const Rect& uv, Vector2 radius) {
    radius = glm::round(glm::abs(radius) * kOutlineSteps) / kOutlineSteps;
    if (!data_->texture || !(radius.x <= kWidestOutline && radius.y <= kWidestOutline)) {
        return nullptr;
    }
    const auto found = data_->outlines.find(data_->CellAt(uv));
    if (found == data_->outlines.end()) return nullptr;
    auto& [cell, known] = *found;
    for (const Data::Outlined& outline : known) {
        if (outline.radius == radius) return &outline;
    }
    Data::Outlined outline{{}, radius};
    // The corner is relative to that of the plain glyph: a radius of 1.25 adds 2 pixels on each
    // side, so it lies at -2, -2.
    if (data_->Draw(outline, data_->Read(cell).Dilated(radius), -glm::ceil(radius))) {
        return &known.emplace_back(outline);
    }
    // Null even if there is room now, because the caller's `uv` belongs to the old texture. It has
    // to get the glyph again first.
    if (data_->MakeRoom()) textureRebuilt(this);
    return nullptr;
}

void Font::Prepare(std::u16string_view text, int size) {
    // `TakeLetter` moves `i` on, by two units for a surrogate pair. The glyphs are dropped, as
    // only the drawing matters.
    for (std::size_t i = 0; i < text.size();) Get(TakeLetter(text, i), size);
}

int Font::Advance(char32_t letter, int size) {
    const Glyph& glyph = Measure(letter, size);
    // A missing letter counts as 0, although `Measure` gives the width of the box for it.
    return glyph.found ? ToInt(glyph.advance) : 0;
}

bool Font::CanDraw(std::string_view text) const {
    const std::u16string units = ToUtf16(text);
    for (std::size_t unit = 0; unit < units.size();) {
        if (!data_->CanDraw(TakeComposed(units, unit))) return false;
    }
    return true;
}

// Plain text and emoji that the font lacks take turns, beginning and ending with plain text, which
// may be empty. The number of parts is therefore odd: a lone emoji gives three, the outer two
// empty.
std::vector<std::string> Font::SplitAtEmoji(std::string_view text) const {
    const std::u16string units = ToUtf16(text);
    std::vector<std::string> parts;
    std::size_t begin = 0;  // of the text that goes on
    for (std::size_t unit = 0; unit < units.size();) {
        const std::size_t at = unit;
        const char32_t letter = TakeLetter(units, unit);
        if (!IsPictograph(letter) || data_->CanDraw(letter)) continue;
        parts.push_back(ToUtf8(units.substr(begin, at - begin)));
        parts.push_back(ToUtf8(units.substr(at, unit - at)));
        // Goes back to the start of the emoji to skip it as a whole. Only its first letter was
        // kept as a part; the rest that is skipped appears in none.
        SkipPictograph(units, unit = at);
        begin = unit;
    }
    parts.push_back(ToUtf8(units.substr(begin)));
    return parts;
}

float Font::LineHeight(int size) const {
    if (data_->sheet) return data_->sheet->lineHeight * static_cast<float>(size);
    const FT_Face face = data_->face.get();
    // The face counts in font units: a height of 1200 with 1000 units per em gives 24 pixels at
    // size 20.
    return std::round(static_cast<float>(size * face->height) /
                      static_cast<float>(face->units_per_EM));
}

float Font::Ascent(int size) const {
    // Glyphs of a sheet stand on the bottom of the line, so nothing lies below the baseline.
    if (data_->sheet) return LineHeight(size);
    const FT_Face face = data_->face.get();
    return std::round(static_cast<float>(size * face->ascender) /
                      static_cast<float>(face->units_per_EM));
}

// The reference ends when the texture grows or is begun anew; `TextureVersion` then has another
// value.
Texture& Font::GlyphTexture() {
    if (!data_->texture) data_->BeginAnew(kFirstHeight);
    return *data_->texture;
}
unsigned Font::TextureVersion() const { return data_->textureVersion; }

void RegisterFontKind() {
    Bundle::RegisterKind("font", &MakeFont);
    Bundle::RegisterKind("bitmap font", &MakeBitmapFont);
}

}  // namespace engine
