#include "pack/Packer.h"

#include <fmt/format.h>
#include <ft2build.h>
#include FT_FREETYPE_H

#include <algorithm>
#include <cctype>
#include <cstring>
#include <fstream>
#include <optional>
#include <string_view>

#include "pack/SourceFile.h"
#include "pack/Utf8.h"

// Resources that tables, scripts and the script components of templates name in plain texts. The
// client first looks for them when it needs them.
namespace game::pack {

namespace fs = std::filesystem;

namespace {

constexpr std::string_view kDataTables = "/LuaLogic/Data";
constexpr std::string_view kWindows = "/LuaLogic/Data/Windows";  // the features' tables
constexpr std::string_view kTexts = "/LuaLogic/Language";
constexpr std::string_view kScriptEnding = ".lua";

/// A text in quotes, which ends in its line.
struct Literal {
    std::string_view text;
    std::string_view before;
    bool isWhole;  // no script adds to it
};

std::string_view Trimmed(std::string_view text) {
    const auto isSpace = [](char letter) { return letter == ' ' || letter == '\t'; };
    while (!text.empty() && isSpace(text.front())) text.remove_prefix(1);
    while (!text.empty() && isSpace(text.back())) text.remove_suffix(1);
    return text;
}

std::vector<Literal> LiteralsIn(std::string_view line) {
    std::vector<Literal> literals;
    for (std::size_t at = 0; at < line.size(); ++at) {
        if (line.substr(at).starts_with("--")) break;
        if (line[at] != '"' && line[at] != '\'') continue;
        std::size_t end = at + 1;
        while (end < line.size() && line[end] != line[at]) end += line[end] == '\\' ? 2 : 1;
        if (end >= line.size()) break;
        const std::string_view before = Trimmed(line.substr(0, at));
        const std::string_view after = Trimmed(line.substr(end + 1));
        literals.push_back({line.substr(at + 1, end - at - 1), before,
                            !before.ends_with("..") && !after.starts_with("..")});
        at = end;
    }
    return literals;
}

bool IsPath(std::string_view text) {
    return text.find('/') != std::string_view::npos && text.front() != '/' && text.back() != '/' &&
           std::ranges::all_of(text, [](char letter) {
               return std::isalnum(static_cast<unsigned char>(letter)) ||
                      std::strchr("/_-.", letter);
           });
}

/// The resource paths of a package, each also without its first folders, as tables leave them out.
class Names {
public:
    void Add(std::string_view path) {
        last_.emplace(path.substr(path.rfind('/') + 1));
        for (;; path.remove_prefix(path.find('/') + 1)) {
            paths_.emplace(path);
            const std::size_t folder = path.rfind('/');
            if (folder == std::string_view::npos) return;
            folders_.emplace(path.substr(0, folder));
        }
    }
    bool Has(std::string_view path) const { return paths_.contains(path); }
    bool HasLast(std::string_view name) const { return last_.contains(name); }
    /// Whether the folder or the name is one of a resource, so that the text must be meant as one.
    bool IsMeant(std::string_view path) const {
        const std::size_t folder = path.rfind('/');
        return folders_.contains(path.substr(0, folder)) || HasLast(path.substr(folder + 1));
    }

private:
    std::set<std::string, std::less<>> paths_, folders_, last_;
};

std::vector<std::string> LinesOf(const fs::path& file) {
    std::ifstream stream(file);
    std::vector<std::string> lines;
    for (std::string line; std::getline(stream, line);) lines.push_back(line);
    return lines;
}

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

void Packer::CheckNames(const Bundles& all) {
    if (!failed_.empty()) return;  // what is missing may come back with it
    Names names;
    std::set<std::string, std::less<>> sprites;
    for (const auto& [resource, contents] : all) {
        names.Add(resource);
        for (const std::string& asset : contents->assets) {
            names.Add(resource + "/" + asset);
            if (!asset.ends_with(kScriptEnding)) continue;  // scripts ask for each other without it
            names.Add(resource + "/" + asset.substr(0, asset.size() - kScriptEnding.size()));
        }
        sprites.insert(contents->sprites.begin(), contents->sprites.end());
    }
    const std::set<std::string, std::less<>> windows = WindowNames();
    const auto isMissing = [&](const Literal& literal, std::string_view bundle) {
        std::string_view text = literal.text;
        if (!literal.isWhole) return false;
        if (literal.before.ends_with("OpenWindow(")) {
            return !windows.empty() && (!windows.contains(text) || !names.HasLast(text));
        }
        if (text.ends_with(kScriptEnding) || literal.before.ends_with("require(")) {
            return IsPath(text) && !names.Has(text);
        }
        if (bundle.find(kDataTables) == std::string_view::npos) return false;
        if (literal.before.ends_with("icon =") || literal.before.ends_with("picture =")) {
            return !text.empty() && !sprites.empty() && !sprites.contains(text);
        }
        if (literal.before.ends_with("name =") && bundle.find(kWindows) != std::string_view::npos) {
            return !names.HasLast(text);  // a window without a template
        }
        text = text.substr(0, text.find('#'));  // behind it stands where an effect is put
        if (text.ends_with(kBundleEnding)) text.remove_suffix(kBundleEnding.size());
        return IsPath(text) && !names.Has(text) && names.IsMeant(text);
    };
    for (const auto& [bundle, assets] : bundles_) {
        for (const auto& [name, file] : assets) {
            if (!name.ends_with(kScriptEnding) && KindOf(file).name != "template") continue;
            std::size_t number = 0;
            bool returns = false;
            for (const std::string& line : LinesOf(file)) {
                ++number;
                returns = returns || line.find("return") != std::string::npos;
                for (const Literal& literal : LiteralsIn(line)) {
                    if (!isMissing(literal, bundle)) continue;
                    const std::string text(literal.text.substr(0, literal.text.find('#')));
                    Report(SourceError(file, number, "there is no " + text).what(), bundle);
                }
            }
            if (!returns && bundle.find(kTexts) != std::string::npos) {
                Report(SourceError(file, 0, "returns no table of texts").what(), bundle);
            }
        }
    }
}

std::set<std::string, std::less<>> Packer::WindowNames() const {
    std::set<std::string, std::less<>> windows;
    for (const auto& [bundle, assets] : bundles_) {
        if (bundle.find(kDataTables) == std::string::npos) continue;
        for (const auto& [name, file] : assets) {
            if (name != "Windows.lua" && bundle.find(kWindows) == std::string::npos) continue;
            for (const std::string& line : LinesOf(file)) {
                for (const Literal& literal : LiteralsIn(line)) {
                    if (literal.before.ends_with("name =")) windows.emplace(literal.text);
                }
            }
        }
    }
    return windows;
}

void Packer::CheckLetters() const {
    Letters letters;
    for (const auto& [bundle, assets] : bundles_) {
        for (const auto& [name, file] : assets) {
            if (KindOf(file).name == "font") letters.Add(file);
        }
    }
    if (letters.IsEmpty()) return;
    for (const auto& [bundle, assets] : bundles_) {
        const bool isTable = bundle.find(kTexts) != std::string::npos ||
                             bundle.find(kDataTables) != std::string::npos;
        for (const auto& [name, file] : assets) {
            if (!isTable && file.extension() != ".txt") continue;
            std::u32string missing;
            for (const std::string& line : LinesOf(file)) {
                if (!isTable) {
                    letters.FindMissing(line, missing);
                    continue;
                }
                for (const Literal& literal : LiteralsIn(line)) {
                    letters.FindMissing(literal.text, missing);
                }
            }
            if (missing.empty()) continue;
            std::string list;
            for (const char32_t letter : missing) AppendCharacter(letter, list);
            fmt::print("{}: no font has these letters: {}\n", file.string(), list);
        }
    }
}

}  // namespace game::pack
