#include "pack/Script.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <iterator>
#include <optional>
#include <utility>

#include "pack/Package.h"
#include "pack/SourceFile.h"

namespace game::pack {

namespace {

using Kind = Token::Kind;

bool IsDigit(char letter) { return std::isdigit(static_cast<unsigned char>(letter)) != 0; }
bool IsWordPart(char letter) {
    return std::isalnum(static_cast<unsigned char>(letter)) != 0 || letter == '_';
}

/// Cuts a text into tokens.
class Lexer {
public:
    Lexer(std::string_view code, bool isLua) : code_(code), isLua_(isLua) {}

    std::vector<Token> Run() {
        std::vector<Token> tokens;
        while (at_ < code_.size()) {
            if (std::isspace(static_cast<unsigned char>(code_[at_]))) {
                Skip(1);
            } else if (isLua_ && Rest().starts_with("--")) {
                Skip(2);
                if (!TakeLongText()) Skip(std::min(Rest().find('\n'), Rest().size()));
            } else {
                const std::size_t line = line_;
                const auto [kind, text] = Next();
                tokens.push_back({kind, text, line});
            }
        }
        return tokens;
    }

private:
    std::string_view Rest() const { return code_.substr(at_); }

    std::string_view Skip(std::size_t count) {
        const std::string_view skipped = Rest().substr(0, count);
        line_ += static_cast<std::size_t>(std::ranges::count(skipped, '\n'));
        at_ += skipped.size();
        return skipped;
    }

    std::pair<Kind, std::string_view> Next() {
        const char first = code_[at_];
        if (first == '"' || first == '\'') return {Kind::Text, TakeQuoted(first)};
        if (isLua_ && first == '[') {
            if (const auto text = TakeLongText()) return {Kind::Text, *text};
        }
        if (IsDigit(first)) return {Kind::Number, TakeNumber()};
        if (IsWordPart(first)) {
            const auto end = std::ranges::find_if_not(Rest(), IsWordPart);
            return {Kind::Word, Skip(static_cast<std::size_t>(end - Rest().begin()))};
        }
        constexpr std::array kLong = {"..", "==", "~=", "<=", ">="};
        const bool isLong = std::ranges::any_of(
            kLong, [this](const char* sign) { return Rest().starts_with(sign); });
        return {Kind::Sign, Skip(isLong ? 2 : 1)};
    }

    std::string_view TakeQuoted(char mark) {
        Skip(1);
        std::size_t length = 0;
        while (length < Rest().size() && Rest()[length] != mark) {
            length += Rest()[length] == '\\' ? 2 : 1;
        }
        const std::string_view text = Skip(length);
        Skip(1);
        return text;
    }

    /// `[[a text]]`, or `[==[a text]==]`.
    std::optional<std::string_view> TakeLongText() {
        const std::size_t level = std::min(Rest().find_first_not_of('=', 1), Rest().size());
        if (!Rest().starts_with('[') || !Rest().substr(level).starts_with('[')) return {};
        const std::string end = "]" + std::string(level - 1, '=') + "]";
        Skip(level + 1);
        const std::string_view text = Skip(std::min(Rest().find(end), Rest().size()));
        Skip(end.size());
        return text;
    }

    std::string_view TakeNumber() {
        std::size_t length = 1;
        while (length < Rest().size() && (IsWordPart(Rest()[length]) || Rest()[length] == '.')) {
            ++length;
        }
        return Skip(length);
    }

    std::string_view code_;
    bool isLua_;
    std::size_t at_ = 0;
    std::size_t line_ = 1;
};

/// What a table's entry begins with: its key, and where its value begins.
std::pair<const Token*, std::size_t> KeyAt(const std::vector<Token>& tokens, std::size_t at) {
    const auto isSign = [&](std::size_t place, std::string_view sign) {
        return place < tokens.size() && tokens[place].IsSign(sign);
    };
    if (tokens[at].kind == Kind::Word && isSign(at + 1, "=")) return {&tokens[at], at + 2};
    if (isSign(at, "[") && isSign(at + 2, "]") && isSign(at + 3, "=")) {
        return {&tokens[at + 1], at + 4};
    }
    return {nullptr, at};
}

}  // namespace

Script::Script(std::filesystem::path file, std::string bundle)
    : file_(std::move(file)),
      bundle_(std::move(bundle)),
      path_(ResourcePathOf(bundle_)),
      code_(ReadText(file_)),
      tokens_(Lexer(code_, !IsTemplate()).Run()) {
    const std::string name = file_.filename().string();
    if (!path_.ends_with("/" + name)) path_ += "/" + name;  // else it has a bundle of its own
    const std::size_t root = path_.find("LuaLogic/");
    if (root != std::string::npos) path_.erase(0, root);
}

bool Script::Mentions(std::string_view name) const {
    return std::ranges::find(tokens_, name, &Token::text) != tokens_.end();
}

bool Script::Reads(std::string_view field) const {
    for (std::size_t i = 1; i < tokens_.size(); ++i) {
        if (tokens_[i].Is(Kind::Word, field) && tokens_[i - 1].IsSign(".")) return true;
    }
    return false;
}

bool Script::Defines(std::string_view name) const {
    for (std::size_t i = 1; i + 1 < tokens_.size(); ++i) {
        if (!tokens_[i].Is(Kind::Word, name)) continue;
        if (tokens_[i + 1].IsSign("=")) return true;
        std::size_t first = i;  // of `function Bag:Open`
        while (first > 2 && (tokens_[first - 1].IsSign(":") || tokens_[first - 1].IsSign("."))) {
            first -= 2;
        }
        if (tokens_[first - 1].Is(Kind::Word, "function")) return true;
    }
    return false;
}

std::vector<const Token*> Script::ValuesOf(std::string_view field) const {
    std::vector<const Token*> values;
    for (std::size_t i = 2; i < tokens_.size(); ++i) {
        if (tokens_[i - 2].Is(Kind::Text, field) && tokens_[i - 1].IsSign(":")) {
            values.push_back(&tokens_[i]);
        }
    }
    return values;
}

std::deque<TableEntry> TableEntriesOf(const std::vector<Token>& tokens) {
    /// What stands between brackets, or between the words of a block.
    struct Frame {
        const Token* table;           // null when it is none
        const TableEntry* around;     // as in the entries
        TableEntry* entry = nullptr;  // the one that has begun
        std::size_t valueBegin = 0;   // of that one
    };
    constexpr std::string_view kOpening[] = {"(", "{", "function", "if", "do", "repeat"};
    constexpr std::string_view kClosing[] = {")", "}", "end", "until"};
    std::deque<TableEntry> entries;
    std::vector<Frame> frames = {{nullptr, nullptr}};
    for (std::size_t i = 0; i < tokens.size(); ++i) {
        const Token& token = tokens[i];
        if (token.kind == Kind::Text || token.kind == Kind::Number) continue;
        const auto isOneOf = [&](const auto& texts) {
            return std::ranges::find(texts, token.text) != std::end(texts);
        };
        const bool isSeparator = token.text == "," || token.text == ";";
        const bool closes = isOneOf(kClosing);
        if (const Frame& frame = frames.back(); frame.entry && (isSeparator || closes)) {
            frame.entry->value = std::span(tokens).subspan(frame.valueBegin, i - frame.valueBegin);
        }
        if (closes && frames.size() > 1) frames.pop_back();
        if (isOneOf(kOpening)) {
            const Frame& outer = frames.back();
            frames.push_back(
                {token.text == "{" ? &token : nullptr, outer.entry ? outer.entry : outer.around});
        }
        Frame& frame = frames.back();
        if ((token.text != "{" && !isSeparator) || frame.table == nullptr) continue;
        frame.entry = nullptr;
        if (i + 1 == tokens.size() || tokens[i + 1].IsSign("}")) continue;
        const auto [key, valueBegin] = KeyAt(tokens, i + 1);
        frame.entry =
            &entries.emplace_back(frame.table, key, std::span<const Token>(), frame.around);
        frame.valueBegin = valueBegin;
    }
    return entries;
}

}  // namespace game::pack
