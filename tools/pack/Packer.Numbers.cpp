#include "pack/Packer.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <cstdlib>
#include <map>
#include <set>
#include <string>
#include <utility>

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

void Packer::CheckTexts() {
    std::set<double> numbers;
    for (const Script& script : scripts_) {
        if (!script.IsLanguage()) continue;
        const auto& tokens = script.Tokens();
        // Numbers that are worked out are not known here.
        constexpr std::string_view kCode[] = {"for", "function", "repeat", "setmetatable", "while"};
        if (std::ranges::any_of(tokens, [&](const Token& token) {
                return token.kind == Token::Kind::Word &&
                       std::ranges::find(kCode, token.text) != std::end(kCode);
            })) {
            return;
        }
        for (std::size_t i = 2; i < tokens.size(); ++i) {
            if (tokens[i].IsSign("]") && tokens[i - 2].IsSign("[")) {
                numbers.insert(NumberOf(tokens[i - 1]));
            }
        }
    }
    if (numbers.empty()) return;
    for (const Script& script : scripts_) {
        if (!script.IsTemplate()) continue;
        for (const Token* key : script.ValuesOf("languageKey")) {
            if (key->kind != Token::Kind::Number || numbers.contains(NumberOf(*key))) continue;
            Report(script, key->line, fmt::format("there is no text {}", key->text));
        }
    }
}

}  // namespace game::pack
