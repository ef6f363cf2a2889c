#include "localserver/game/Table.h"

#include <lauxlib.h>
#include <lua.h>
#include <lualib.h>

#include <cstdlib>
#include <fstream>
#include <iterator>
#include <optional>
#include <stdexcept>

#include "localserver/Text.h"

namespace game::server {

namespace {

constexpr int kDeepest = 12;

/// What a file may use: a second or so, and far more memory than all tables together. Half of it
/// ends a loop; the rest is for a single step.
constexpr int kInstructionsPerStep = 100'000, kMostSteps = 1000;
constexpr std::size_t kMostBytes = 256 << 20;

/// Like the client, the tables load text only: bytecode could do anything.
constexpr char kNoBytecode[] = R"(
local load = load
function _G.load(chunk, name, _, ...) return load(chunk, name, "t", ...) end
dofile, loadfile = nil, nil
)";

struct Usage {
    std::size_t bytes = 0;
    int steps = 0;
};

void* Allocate(void* usage, void* block, std::size_t oldSize, std::size_t newSize) {
    std::size_t& bytes = static_cast<Usage*>(usage)->bytes;
    if (block == nullptr) oldSize = 0;  // Lua gives the kind of the new object there
    if (newSize > oldSize && newSize - oldSize > kMostBytes - bytes) return nullptr;
    void* moved = nullptr;
    if (newSize == 0) {
        std::free(block);
    } else if (moved = std::realloc(block, newSize); moved == nullptr) {
        return nullptr;
    }
    bytes += newSize - oldSize;
    return moved;
}

Usage& UsageOf(lua_State* lua) {
    void* usage = nullptr;
    lua_getallocf(lua, &usage);
    return *static_cast<Usage*>(usage);
}

std::set<std::string>& Asked() {
    static std::set<std::string> names;
    return names;
}

/// Null when there is none.
template <class Kind>
const Kind* Field(const Table& table, const Table::Key& key, const char* kindName) {
    if (const auto* name = std::get_if<std::string>(&key)) Asked().insert(*name);
    const auto found = table.fields.find(key);
    if (found == table.fields.end()) return nullptr;
    if (const Kind* value = std::get_if<Kind>(&found->second)) return value;
    const int* index = std::get_if<int>(&key);
    throw WrongField(index ? "value " + std::to_string(*index) : std::get<std::string>(key),
                     std::string("this is no ") + kindName);
}

Table CopyTable(lua_State* lua, int depth);

/// Of the value on top of the stack.
std::optional<Table::Value> CopyValue(lua_State* lua, int depth) {
    switch (lua_type(lua, -1)) {
        case LUA_TNUMBER:
            return lua_tonumber(lua, -1);
        case LUA_TBOOLEAN:
            return static_cast<double>(lua_toboolean(lua, -1));
        case LUA_TSTRING:
            return lua_tostring(lua, -1);
        case LUA_TTABLE:
            return std::make_shared<const Table>(CopyTable(lua, depth + 1));
        default:
            return std::nullopt;
    }
}

Table CopyTable(lua_State* lua, int depth) {
    if (depth > kDeepest || !lua_checkstack(lua, 3)) {
        throw std::runtime_error("a data table contains itself");
    }
    Table table;
    if (const int inherited = luaL_getmetafield(lua, -1, "__index"); inherited != LUA_TNIL) {
        if (inherited == LUA_TTABLE) table = CopyTable(lua, depth + 1);
        lua_pop(lua, 1);
        for (const std::string& name : table.Names()) table.inherited.insert(name);
    }
    for (lua_pushnil(lua); lua_next(lua, -2); lua_pop(lua, 1)) {
        const std::optional<Table::Value> value = CopyValue(lua, depth);
        if (!value) continue;
        if (lua_isinteger(lua, -2)) {
            table.fields[static_cast<int>(lua_tointeger(lua, -2))] = *value;
        } else if (lua_type(lua, -2) == LUA_TSTRING) {
            table.fields[lua_tostring(lua, -2)] = *value;
        }
    }
    return table;
}

/// Leaves the file's result on the stack.
void Run(lua_State* lua, const std::string& file) {
    std::ifstream in(file);
    const std::string text{std::istreambuf_iterator(in), {}};
    if (!in) throw std::runtime_error(file + ": cannot be read");
    const std::string_view code = WithoutMark(text);
    const auto stop = [](lua_State* state, lua_Debug*) {
        Usage& usage = UsageOf(state);
        if (++usage.steps < kMostSteps && usage.bytes < kMostBytes / 2) return;
        // The file may catch the error, but then its next instruction fails, too.
        lua_sethook(state, lua_gethook(state), LUA_MASKCOUNT, 1);
        luaL_where(state, 0);  // "luaL_error" names the line of the caller
        lua_pushliteral(state, "this loop does not end");
        lua_concat(state, 2);
        lua_error(state);
    };
    UsageOf(lua).steps = 0;
    lua_sethook(lua, stop, LUA_MASKCOUNT, kInstructionsPerStep);
    // The chunk has no name, since Lua would shorten it, so the reason begins with ":LINE: ".
    int status = luaL_loadbufferx(lua, code.data(), code.size(), "=", "t");
    if (status == LUA_OK) status = lua_pcall(lua, 0, 1, 0);
    const bool isFull = status == LUA_OK && UsageOf(lua).bytes > kMostBytes / 2;
    if (status == LUA_ERRMEM || isFull) throw std::runtime_error(file + ": it fills the memory");
    if (status == LUA_OK) return;
    const char* reason = lua_tostring(lua, -1);
    throw std::runtime_error(file + (reason ? reason : ": fails"));
}

/// Has the table on top of the stack, which goes by that name, add to `unknown` what it lacks.
void WatchForUnknown(lua_State* lua, const char* table,
                     std::vector<ScriptTables::UnknownName>& unknown) {
    const auto add = [](lua_State* state) {
        lua_Debug caller = {};
        if (lua_type(state, 2) != LUA_TSTRING || !lua_getstack(state, 1, &caller)) return 0;
        lua_getinfo(state, "l", &caller);
        auto* names = static_cast<std::vector<ScriptTables::UnknownName>*>(
            lua_touserdata(state, lua_upvalueindex(1)));
        names->push_back(
            {lua_tostring(state, lua_upvalueindex(2)) + std::string(lua_tostring(state, 2)), "",
             caller.currentline});
        return 0;
    };
    lua_newtable(lua);
    lua_pushlightuserdata(lua, &unknown);
    lua_pushstring(lua, table);
    lua_pushcclosure(lua, add, 2);
    lua_setfield(lua, -2, "__index");
    lua_setmetatable(lua, -2);
}

}  // namespace

const std::set<std::string>& Table::AskedNames() { return Asked(); }

double Table::Number(const Key& key, double fallback) const {
    const auto* number = Field<double>(*this, key, "number");
    return number ? *number : fallback;
}

std::string Table::Text(const Key& key) const {
    const auto* text = Field<std::string>(*this, key, "text");
    return text ? *text : std::string();
}

const Table& Table::operator[](const Key& key) const {
    static const Table kEmpty;
    const auto* table = Field<std::shared_ptr<const Table>>(*this, key, "table");
    return table ? **table : kEmpty;
}

std::map<int, const Table*> Table::Rows() const {
    std::map<int, const Table*> rows;
    for (const auto& [key, value] : fields) {
        const auto* row = std::get_if<std::shared_ptr<const Table>>(&value);
        if (row && std::holds_alternative<int>(key)) rows[std::get<int>(key)] = row->get();
    }
    return rows;
}

std::vector<int> Table::Ints() const {
    std::vector<int> numbers;
    for (int i = 1; Field<double>(*this, i, "number"); ++i) numbers.push_back(Int(i));
    return numbers;
}

std::vector<std::string> Table::Names() const {
    std::vector<std::string> names;
    for (const auto& [key, value] : fields) {
        if (const auto* name = std::get_if<std::string>(&key)) names.push_back(*name);
    }
    return names;
}

ScriptTables::ScriptTables(const std::string& constantsFile, const std::string& dataFolder,
                           const std::vector<std::string>& names) {
    Usage usage;
    const std::unique_ptr<lua_State, decltype(&lua_close)> state(lua_newstate(&Allocate, &usage),
                                                                 lua_close);
    lua_State* lua = state.get();
    Run(lua, constantsFile);
    lua_pushglobaltable(lua);
    constants = CopyTable(lua, 0);
    WatchForUnknown(lua, "", unknownNames);
    for (const std::string& group : constants.Names()) {
        if (lua_getfield(lua, -1, group.c_str()) == LUA_TTABLE) {
            WatchForUnknown(lua, (group + ".").c_str(), unknownNames);
        }
        lua_pop(lua, 1);
    }

    luaL_requiref(lua, LUA_GNAME, luaopen_base, true);
    luaL_requiref(lua, LUA_MATHLIBNAME, luaopen_math, true);
    luaL_requiref(lua, LUA_STRLIBNAME, luaopen_string, true);
    luaL_requiref(lua, LUA_TABLIBNAME, luaopen_table, true);
    if (luaL_dostring(lua, kNoBytecode) != LUA_OK) throw std::runtime_error(lua_tostring(lua, -1));
    for (const std::string& name : names) {
        lua_settop(lua, 0);
        const std::string file = dataFolder + "/" + name + ".lua";
        const std::size_t known = unknownNames.size();
        Run(lua, file);
        for (std::size_t i = known; i < unknownNames.size(); ++i) unknownNames[i].file = file;
        if (!lua_istable(lua, -1)) throw std::runtime_error(file + ": returns no table");
        data.fields[name] = *CopyValue(lua, 0);
    }
}

}  // namespace game::server
