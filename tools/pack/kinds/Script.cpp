#include <lauxlib.h>
#include <lua.h>

#include <algorithm>
#include <charconv>
#include <memory>
#include <string_view>

#include "pack/Kinds.h"
#include "pack/SourceFile.h"
#include "pack/Utf8.h"

namespace game::pack {

namespace {

void RequireUtf8(const std::filesystem::path& file, std::string_view text) {
    std::string_view rest = text;
    while (TakeCharacter(rest)) {
    }
    if (rest.empty()) return;
    const auto line = 1 + std::ranges::count(text.substr(0, text.size() - rest.size()), '\n');
    throw SourceError(file, static_cast<std::size_t>(line),
                      "a letter is not UTF-8; save the file with that encoding");
}

}  // namespace

/// A script stays text; it is compiled here only to find syntax errors.
std::string PackScript(const std::filesystem::path& file) {
    std::string text = ReadText(file);
    RequireUtf8(file, text);
    const std::unique_ptr<lua_State, decltype(&lua_close)> lua(luaL_newstate(), &lua_close);
    if (luaL_loadbufferx(lua.get(), text.data(), text.size(), "=", "t") == LUA_OK) return text;

    // The chunk has no name, so the message reads ":LINE: what is wrong".
    std::string_view message = lua_tostring(lua.get(), -1);
    std::size_t line = 0;
    if (message.starts_with(':')) {
        std::from_chars(message.data() + 1, message.data() + message.size(), line);
        message.remove_prefix(message.find(' ') + 1);
    }
    std::string fault(message);
    if (fault == "unexpected symbol near '{'") fault += "; is there a \"return\" before the table?";
    throw SourceError(file, line, fault);
}

}  // namespace game::pack
