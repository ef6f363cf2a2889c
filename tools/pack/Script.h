#pragma once

#include <cstddef>
#include <deque>
#include <filesystem>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace game::pack {

/// A part of a script or template: `ItemProp`, `40057`, "a text", `..` or `{`.
struct Token {
    enum class Kind { Word, Number, Text, Sign };
    Kind kind;
    std::string_view text;  // without the quotation marks
    std::size_t line;

    bool Is(Kind other, std::string_view itsText) const { return kind == other && text == itsText; }
    bool IsSign(std::string_view sign) const { return Is(Kind::Sign, sign); }
};

/// A script or template by its tokens, without the comments.
class Script {
public:
    /// `bundle` is the path of the one that it belongs to.
    Script(std::filesystem::path file, std::string bundle);
    Script(const Script&) = delete;  // the tokens lead into its code
    Script& operator=(const Script&) = delete;

    const std::filesystem::path& File() const { return file_; }
    const std::string& Bundle() const { return bundle_; }
    /// As scripts ask for it: "LuaLogic/Data/Items.lua".
    const std::string& Path() const { return path_; }

    bool IsTemplate() const { return file_.extension() == ".json"; }
    bool IsTable() const { return path_.starts_with("LuaLogic/Data/"); }
    /// Whether it has the rows of a feature's windows.
    bool IsWindowTable() const { return path_.starts_with("LuaLogic/Data/Windows/"); }
    /// Whether it has the texts of a language.
    bool IsLanguage() const { return path_.starts_with("LuaLogic/Language/"); }

    const std::vector<Token>& Tokens() const { return tokens_; }
    /// Whether its code has the name, also as a text.
    bool Mentions(std::string_view name) const;
    /// Whether it asks a table for that field.
    bool Reads(std::string_view field) const;
    /// Whether it gives something that name.
    bool Defines(std::string_view name) const;
    /// All values of a field, in a template.
    std::vector<const Token*> ValuesOf(std::string_view field) const;

private:
    std::filesystem::path file_;
    std::string bundle_, path_;
    std::string code_;
    std::vector<Token> tokens_;
};

/// An entry of a table that is written out between braces.
struct TableEntry {
    const Token* table = nullptr;        // the opening brace
    const Token* key = nullptr;          // null without one, or when it is computed
    std::span<const Token> value = {};   // with all that stands between its own braces
    const TableEntry* around = nullptr;  // the one that the table belongs to, if any
};

std::deque<TableEntry> TableEntriesOf(const std::vector<Token>& tokens);

}  // namespace game::pack
