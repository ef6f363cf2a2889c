#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "actor/GhostEnums.h"
#include "engine/base/Math.h"

namespace game {

/// The scripts' tables for damage numbers, by style: animations by the direction of the blow, the
/// glyphs that stand for plain characters, and the box in which a number starts.
class HPFlyNumUtils {
public:
    using CharacterMaps = std::map<FontType, std::map<char16_t, char16_t>>;

    struct Offset {
        float x1, y1, z1, x2, y2, z2;
    };

    static void LoadAnim();
    /// Once.
    static void LoadFontTextDictionary();
    /// `suffix` is appended to the names of the queries.
    static void LoadFontData(CharacterMaps& maps, const std::string& suffix);
    static void LoadOffsetDictionary();

    /// A character without a glyph becomes a space; a style without a map gives the empty text.
    static std::u16string changeFontTextByType(FontType type, std::string_view src);
    /// From radians to a direction's number: 0 is to the right, and they count anticlockwise.
    static int dirToArrow(float dir);
    static const std::string& getAnim(FontType type, int dir);
    /// A random point of the style's box.
    static engine::Vector3 GetOffset(FontType type);

    /// The number of directions.
    static inline int allDir = 0;

private:
    static inline std::map<FontType, std::vector<std::string>> animations_;
    static inline std::vector<std::string> defaultAnimations_;
    static inline CharacterMaps glyphs_;
    static inline CharacterMaps transformedGlyphs_;  // while the local player is transformed
    static inline bool hasGlyphs_ = false;
    static inline std::map<FontType, Offset> offsets_;
};

}  // namespace game
