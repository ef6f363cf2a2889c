#include "pack/Packer.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <cstdlib>
#include <deque>
#include <iterator>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// The numbers by which the game knows its texts and the rows of its tables.
namespace game::pack {

namespace {

double NumberOf(const Token& token) {
    return std::strtod(std::string(token.text).c_str(), nullptr);  // also of 0x1F
}

bool IsWholeNumber(std::string_view text) {
    return !text.empty() && std::ranges::all_of(text, [](char letter) {
        return std::isdigit(static_cast<unsigned char>(letter)) != 0;
    });
}

/// The numbers of the rows in some of the scripts. Nothing when there are none, or when a script
/// works out numbers that are not written there.
template <class F>
std::optional<std::set<double>> NumbersIn(const std::deque<Script>& scripts, const F& isMeant) {
    constexpr std::string_view kCode[] = {"for", "function", "repeat", "setmetatable", "while"};
    std::set<double> numbers;
    for (const Script& script : scripts) {
        if (!isMeant(script)) continue;
        const std::vector<Token>& tokens = script.Tokens();
        for (std::size_t i = 0; i < tokens.size(); ++i) {
            const bool isWord = tokens[i].kind == Token::Kind::Word;
            if (isWord && std::ranges::find(kCode, tokens[i].text) != std::end(kCode)) return {};
            if (i < 2 || !tokens[i].IsSign("]") || !tokens[i - 2].IsSign("[")) continue;
            numbers.insert(NumberOf(tokens[i - 1]));
        }
    }
    return numbers.empty() ? std::nullopt : std::optional(numbers);
}

}  // namespace

void Packer::CheckNumbers() {
    for (const Script& script : scripts_) {
        if (!script.IsTable() && !script.IsLanguage()) continue;
        std::map<std::pair<const Token*, double>, std::size_t> lines;  // by table and number
        for (const TableEntry& entry : TableEntriesOf(script.Tokens())) {
            if (entry.key == nullptr) continue;
            const Token& key = *entry.key;
            if (key.kind == Token::Kind::Text && script.IsLanguage() && IsWholeNumber(key.text)) {
                Report(script, key.line,
                       fmt::format("[\"{0}\"] is no number: write [{0}]", key.text));
            }
            if (key.kind != Token::Kind::Number) continue;
            const auto [first, isNew] = lines.try_emplace({entry.table, NumberOf(key)}, key.line);
            if (isNew) continue;
            Report(script, key.line,
                   fmt::format("the number {} is taken: it stands in line {}, too", key.text,
                               first->second));
        }
    }
}

void Packer::CheckUsedNumbers() {
    const std::optional<std::set<double>> texts =
        NumbersIn(scripts_, [](const Script& script) { return script.IsLanguage(); });
    const std::optional<std::set<double>> sounds = NumbersIn(
        scripts_, [](const Script& script) { return script.Path() == "LuaLogic/Data/Sounds.lua"; });
    for (const Script& script : scripts_) {
        const std::vector<Token>& tokens = script.Tokens();
        // A window's module may write the texts of its template in its own way.
        const bool hasOwnTexts = std::ranges::any_of(ModulesOf(script), [](const Script* module) {
            return module->Mentions("InitStaticText");
        });
        for (std::size_t i = 4; i + 1 < tokens.size(); ++i) {
            if (tokens[i].kind != Token::Kind::Number || NumberOf(tokens[i]) == 0) continue;
            // `Get(94053 + calling)` begins with a number that nobody needs.
            const std::string_view next = tokens[i + 1].text;
            if (next != "," && next != ")" && next != "}") continue;
            const auto require = [&](const auto& numbers, const char* kind) {
                if (!numbers || numbers->contains(NumberOf(tokens[i]))) return;
                Report(script, tokens[i].line,
                       fmt::format("there is no {} {}", kind, tokens[i].text));
            };
            const std::string_view user = tokens[i - 2].text;  // `PlaySound(90001`
            if (user == "languageKey" && !hasOwnTexts) require(texts, "text");
            if (tokens[i - 4].text == "LanguageMnager") require(texts, "text");
            if (user == "PlaySound") require(sounds, "sound");
        }
    }
}

}  // namespace game::pack
