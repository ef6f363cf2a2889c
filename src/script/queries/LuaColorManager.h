/*
 * Gives C++ code typed access to the colour functions of one script table. Calls with an
 * enumerator are turned into calls with its number, and these go to the script calls declared at
 * the end of the class. No result is stored here, so each request reaches its script call again.
 */
#pragma once

#include <cstdint>
#include <string>

#include "script/lua/DefineLuaDelegate.h"

namespace game {

// The values are passed to the scripts as they are, so renumbering an enumerator changes the
// colour that is asked for.
enum class LuaColorEnum : std::int32_t {
    White = 0,
    Blue = 1,
    BlueNpc = 2,
    BlueQuality = 3,
    Purple = 4,
    Orange = 5,
    Red = 6,
    Pink = 7,
    Green = 8,
    Yellow = 9,
    Title = 10,
    Message = 11,
    Tip = 12,
    Cue = 13,
    Info = 14,
    Max = 15,
    TransparentWhite = 16,
    TransparentBlue = 17,
    TransparentPurple = 18,
    TransparentOrange = 19,
    TransparentRed = 20,
    TransparentPink = 21,
    TransparentYellow = 22,
    // The numbers 23 to 29 have no enumerator; the overloads that take a number still accept them.
    Gray = 30,
    GoodPink = 31
};

/// The colours of texts and widgets by number, which the scripts keep. An enumerator of
/// `LuaColorEnum` goes wherever a number does.
class LuaColorManager {
public:
    static engine::Color ColorX(std::int32_t nLuaColorIndex) { return colorX_(nLuaColorIndex); }
    static engine::Color ColorX(LuaColorEnum color) { return ColorX(Number(color)); }

    /// As text markup takes it.
    static std::string Color(std::int32_t nLuaColorIndex);
    // A scoped enum does not convert to a number by itself, hence this overload;
    // LuaColorEnum::Gray asks for colour 30.
    static std::string Color(LuaColorEnum color) { return Color(Number(color)); }

    /// The text within markup for that colour.
    static std::string StringAddColor(const std::string& strContent, std::int32_t nLuaColorIndex);
    static std::string StringAddColor(const std::string& strContent, LuaColorEnum color) {
        return StringAddColor(strContent, Number(color));
    }
    static std::string GetItemColorName(const std::string& strName, std::int32_t itemColor);

    /// The colour that a keyword in a text stands for.
    static LuaColorEnum WordColorText(const std::string& key) {
        // The cast checks nothing: a number without an enumerator, such as 25, passes through, so
        // a switch over the result needs a default.
        return static_cast<LuaColorEnum>(wordColorText_(key));
    }
    // Tells whether a word is a colour keyword at all, which the number from WordColorText alone
    // does not show.
    static bool HasWordColor(const std::string& key) { return hasWordColor_(key); }

    static engine::Color GetRankColor(std::int32_t rank) { return getRankColor_(rank); }
    static engine::Color GetBossHpColor(std::int32_t colorNum) { return getBossHpColor_(colorNum); }

private:
    static constexpr std::int32_t Number(LuaColorEnum color) {
        return static_cast<std::int32_t>(color);
    }

    static constexpr const char* kTable = "ColorManager";
    static constexpr engine::Color kWhite{1, 1, 1, 1};
    static constexpr engine::Color kBright{255, 255, 255, 1};

    // clang-format off
    static inline ScriptCall<callback::FuncColorWithInt>        colorX_{kTable, "GetColorX", kWhite};
    static inline ScriptCall<callback::FuncStringWithInt>       color_{kTable, "GetColor", "#ECFBFFFF"};
    static inline ScriptCall<callback::FuncIntWithString>       wordColorText_{kTable, "WordColorText"};
    static inline ScriptCall<callback::FuncBoolWithString>      hasWordColor_{kTable, "hasWordColor"};
    // This call and the next are made only after IsThere in the source file, which supplies the
    // uncoloured text itself, so no default is given here.
    static inline ScriptCall<callback::FuncStringWithStringInt> stringAddColor_{kTable, "StringAddColor"};
    static inline ScriptCall<callback::FuncStringWithStringInt> getItemColorName_{kTable, "GetItemColorName"};
    static inline ScriptCall<callback::FuncColorWithInt>        getRankColor_{kTable, "GetRankColor", kBright};
    static inline ScriptCall<callback::FuncColorWithInt>        getBossHpColor_{kTable, "GetBossHpColor", kBright};
    // clang-format on
};

}  // namespace game
