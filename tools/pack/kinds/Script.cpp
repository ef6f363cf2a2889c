#include <lauxlib.h>
#include <lua.h>

#include <charconv>
#include <memory>
#include <string_view>

#include "pack/Kinds.h"
#include "pack/SourceFile.h"

namespace game::pack {

/// A script stays text; it is compiled here only to find syntax errors.
std::string PackScript(const std::filesystem::path& file) {
    std::string text = ReadWhole(file);
    std::string_view code = text;
    if (code.starts_with("\xEF\xBB\xBF")) code.remove_prefix(3);  // a byte order mark
    const std::unique_ptr<lua_State, decltype(&lua_close)> lua(luaL_newstate(), &lua_close);
    if (luaL_loadbufferx(lua.get(), code.data(), code.size(), "=", "t") == LUA_OK) return text;

    // The chunk has no name, so the message reads ":LINE: what is wrong".
    std::string_view message = lua_tostring(lua.get(), -1);
    std::size_t line = 0;
    if (message.starts_with(':')) {
        std::from_chars(message.data() + 1, message.data() + message.size(), line);
        message.remove_prefix(message.find(' ') + 1);
    }
    throw SourceError(file, line, std::string(message));
}

}  // namespace game::pack
