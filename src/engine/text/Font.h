#pragma once

#include <memory>
#include <span>
#include <string>
#include <string_view>

#include "engine/asset/Asset.h"
#include "engine/base/Delegate.h"
#include "engine/draw/Texture.h"

namespace engine {

/// The shapes of letters, from a TTF or OTF file, with fallbacks for letters that it lacks. Glyphs
/// are drawn into one texture as they are needed; when it has to be laid out anew, all texts are
/// told.
class Font final : public Asset {
public:
    struct Glyph {
        Rect uv;
        Rect quad;  // around the pen on the base line
        float advance = 0;
        bool found = false;
    };

    static Font* FromFile(std::string_view name, std::string bytes);
    static Font* Default();
    ~Font() override;

    void AddFallback(Font& font);

    const Glyph& Get(char32_t letter, int size, bool bold = false, bool italic = false);
    /// Makes sure that these glyphs are in the texture.
    void Prepare(std::u16string_view text, int size);
    /// Whole pixels; 0 for a missing letter.
    int Advance(char32_t letter, int size);
    float LineHeight(int size) const;
    float Ascent(int size) const;
    Texture& GlyphTexture();

    /// Told with the font whose texture was laid out anew.
    static Multicast<void(Font*)> textureRebuilt;

private:
    friend class Asset;
    Font();
    struct Data;
    std::unique_ptr<Data> data_;
};

}  // namespace engine
