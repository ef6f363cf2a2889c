#include <fmt/format.h>
#include <ft2build.h>
#include FT_FREETYPE_H

#include <algorithm>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "pack/Packer.h"
#include "pack/SourceFile.h"
#include "pack/Utf8.h"

namespace game::pack {

namespace fs = std::filesystem;

namespace {

/// The characters of all outline fonts together.
class Letters {
public:
    Letters() { FT_Init_FreeType(&library_); }
    Letters(const Letters&) = delete;
    Letters& operator=(const Letters&) = delete;
    ~Letters() { FT_Done_FreeType(library_); }  // with the faces

    void Add(const fs::path& font) {
        FT_Face face = nullptr;
        if (FT_New_Face(library_, font.c_str(), 0, &face) == 0) faces_.push_back(face);
    }
    bool IsEmpty() const { return faces_.empty(); }
    /// Adds what the text has and the fonts have not.
    void FindMissing(std::string_view text, std::u32string& missing) const {
        while (const std::optional<char32_t> letter = TakeCharacter(text)) {
            if (*letter < U' ' || missing.find(*letter) != std::u32string::npos) continue;
            if (std::ranges::none_of(
                    faces_, [&](FT_Face face) { return FT_Get_Char_Index(face, *letter) != 0; })) {
                missing += *letter;
            }
        }
    }

private:
    FT_Library library_ = nullptr;
    std::vector<FT_Face> faces_;
};

}  // namespace

void Packer::CheckLetters() const {
    Letters letters;
    for (const auto& [bundle, assets] : bundles_) {
        for (const auto& [name, file] : assets) {
            if (KindOf(file).name == "font") letters.Add(file);
        }
    }
    if (letters.IsEmpty()) return;
    const auto tell = [](const fs::path& file, const std::u32string& missing) {
        if (missing.empty()) return;
        std::string list;
        for (const char32_t letter : missing) AppendCharacter(letter, list);
        fmt::print("{}: no font has these letters: {}\n", file.string(), list);
    };
    for (const Script& script : scripts_) {
        if (!script.IsTable() && !script.IsLanguage()) continue;
        std::u32string missing;
        for (const Token& token : script.Tokens()) {
            if (token.kind == Token::Kind::Text) letters.FindMissing(token.text, missing);
        }
        tell(script.File(), missing);
    }
    for (const auto& [bundle, assets] : bundles_) {
        for (const auto& [name, file] : assets) {
            if (file.extension() != ".txt") continue;
            std::u32string missing;
            letters.FindMissing(ReadText(file), missing);
            tell(file, missing);
        }
    }
}

}  // namespace game::pack
