#include "engine/lua/Lua.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <deque>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/lua/LuaIdentity.h"
#include "engine/lua/LuaStack.h"

namespace engine {

/// What the environment and all references into it share.
struct LuaCore {
    lua_State* state = nullptr;  // null once the environment is closed
    std::unordered_map<const void*, std::weak_ptr<LuaFunction>> functions;
    std::vector<std::function<std::optional<std::string>(const std::string&)>> loaders;
};

const char LuaBox::kMark = 0;

namespace {

// Keys in Lua's registry.
const char kBoxes = 0;  // weak table: an object's id or a record's address -> its userdata
// The key under which a table that represents an object keeps the object's userdata.
const char kObject = 0;

// The dates and random numbers of scripts follow the engine's clock; texts never hold bytecode.
constexpr std::string_view kPrelude = R"(
local clock, now, load = ...
os = { clock = clock, date = os.date, difftime = os.difftime, time = os.time }
local date, time = os.date, os.time
function os.time(parts) return parts and time(parts) or now() end
function os.date(format, at) return date(format or "%c", at or now()) end
function _G.load(chunk, name, _, ...) return load(chunk, name, "t", ...) end
dofile, loadfile, package.loadlib, package.searchpath = nil, nil, nil, nil
package.loaded.os = os
package.path, package.cpath = "", ""
)";

// Run with the fixed clock, where each run has to be like the last one. Lua walks the text keys of
// a table in another order in each process, so here they are sorted.
constexpr std::string_view kSameEachTime = R"(
math.randomseed(1)
local pairs, next, type, rawget, getmetatable = pairs, next, type, rawget, getmetatable
local sort, move = table.sort, table.move
function _G.pairs(t)
    local meta = getmetatable(t)
    if type(t) ~= "table" or type(meta) == "table" and meta.__pairs then return pairs(t) end
    local keys, texts = {}, {}
    for key in next, t do
        local list = type(key) == "string" and texts or keys
        list[#list + 1] = key
    end
    if #texts < 2 then return next, t end
    sort(texts)
    move(texts, 1, #texts, #keys + 1, keys)
    local i = 0
    return function()
        local key, value
        repeat
            i = i + 1
            key = keys[i]
            value = key ~= nil and rawget(t, key)
        until key == nil or value ~= nil  -- what was removed meanwhile is left out
        return key, value
    end, t
end
)";

std::shared_ptr<LuaCore>& CoreOf(lua_State* state) {
    return **static_cast<std::shared_ptr<LuaCore>**>(lua_getextraspace(state));
}

int Traceback(lua_State* state) {
    const char* message = luaL_tolstring(state, 1, nullptr);
    luaL_traceback(state, state, message, 1);
    return 1;
}

/// Runs `body` with its arguments from the top of the stack as a protected call. The handler of
/// errors stays below the results.
void Protected(lua_State* state, lua_CFunction body, int arguments, int results) {
    lua_pushcfunction(state, &Traceback);
    lua_insert(state, -arguments - 1);
    lua_pushcfunction(state, body);
    lua_insert(state, -arguments - 1);
    detail::CallLua(state, arguments, results);
}

// ---- classes ----

/// Runs a member with the arguments on the stack.
int Call(lua_State* state, const Callable& callable) {
    return Guarded(state, [&] {
        void* self = callable.receiver != nullptr ? callable.receiver(state) : nullptr;
        const int first = callable.receiver != nullptr ? 2 : 1;
        return callable.signature->fromScript(state, first, callable.function, self);
    });
}

// The callable is the upvalue.
int CallMember(lua_State* state) {
    return Call(state, *static_cast<const Callable*>(lua_touserdata(state, lua_upvalueindex(1))));
}

void PushMember(lua_State* state, const Member& member) {
    lua_pushlightuserdata(state, const_cast<Callable*>(&member.invoke));
    lua_pushcclosure(state, &CallMember, 1);
}

/// Members of one name, the most derived class first. Kept for the process, like the classes.
using Overloads = std::vector<const Member*>;

const Overloads& Keep(Overloads overloads) {
    static auto& all = *new std::deque<Overloads>;
    return all.emplace_back(std::move(overloads));
}

/// The type of an argument, for error messages.
std::string ArgumentType(lua_State* state, int index) {
    if (const LuaBox* box = LuaBox::At(state, index)) return box->type->Name();
    const bool isNumber = lua_type(state, index) == LUA_TNUMBER;
    return isNumber && std::isnan(lua_tonumber(state, index)) ? "NaN" : luaL_typename(state, index);
}

/// Whether nil is an empty value of the type: false, no text, no entries.
bool IsNilEmpty(bool (*fits)(lua_State*, int)) {
    return fits == &Bind<bool>::Fits || fits == &Bind<std::string>::Fits || fits == &BindList::Fits;
}

/// Whether the arguments from `first` on suit the member's parameters. An exact fit has their
/// number too. Otherwise a missing argument is nil, as in any Lua call, and nil may be an empty
/// value.
bool Fits(lua_State* state, int first, const Member& member, bool exactly) {
    const int given = lua_gettop(state) - first + 1;
    const int required = member.Parameters() - static_cast<int>(member.trailing.size());
    if (exactly && (given < required || given > member.Parameters())) return false;
    for (int i = 0; i < std::max(given, required); ++i) {
        const bool isNil = lua_isnoneornil(state, first + i);
        if (isNil && i >= required) continue;
        if (i >= member.Parameters()) return false;
        const auto fits = member.invoke.signature->types[i + 1].fits;
        if (!fits(state, first + i) && (exactly || !isNil || !IsNilEmpty(fits))) return false;
    }
    return true;
}

/// Returns the first overload that fits; raises a script error when none does.
const Member* Choose(lua_State* state, int first, const Overloads& overloads) {
    for (const bool exactly : {true, false}) {
        for (const Member* member : overloads) {
            if (Fits(state, first, *member, exactly)) return member;
        }
    }
    const Member& any = *overloads.front();
    if (any.invoke.receiver != nullptr) any.invoke.receiver(state);  // reports "." for ":"
    std::vector<std::string> types;
    for (int i = first; i <= lua_gettop(state); ++i) types.push_back(ArgumentType(state, i));
    const std::string message = fmt::format("no overload of {}.{} takes ({})", any.owner->Name(),
                                            any.name, fmt::join(types, ", "));
    luaL_error(state, "%s", message.c_str());
    return nullptr;
}

/// Chooses among overloads and puts trailing values in place of what the script left out.
int CallChosen(lua_State* state) {
    const auto& overloads =
        *static_cast<const Overloads*>(lua_touserdata(state, lua_upvalueindex(1)));
    const int first = overloads.front()->kind == Member::Kind::Method ? 2 : 1;
    const Member* chosen = overloads.size() == 1 ? overloads[0] : Choose(state, first, overloads);
    const int total = chosen->Parameters() + first - 1;
    luaL_checkstack(state, total + LUA_MINSTACK, nullptr);
    while (lua_gettop(state) < total) lua_pushnil(state);
    for (std::size_t i = 0; i < chosen->trailing.size(); ++i) {
        const int index = total - static_cast<int>(chosen->trailing.size() - i) + 1;
        if (!lua_isnil(state, index)) continue;
        PushValue(state, chosen->trailing[i]);
        lua_replace(state, index);
    }
    return Call(state, chosen->invoke);
}

void PushCallable(lua_State* state, Overloads overloads) {
    if (overloads.size() == 1 && overloads.front()->trailing.empty()) {
        PushMember(state, *overloads.front());
        return;
    }
    lua_pushlightuserdata(state, const_cast<Overloads*>(&Keep(std::move(overloads))));
    lua_pushcclosure(state, &CallChosen, 1);
}

/// A function of the class itself that was found through an object, as in
/// `SdkManager.Instance:GetAccountState()`. The object before the colon is no argument of it,
/// unless the function begins with one. Upvalues: the function, its first overload.
int CallThroughObject(lua_State* state) {
    const auto& member = *static_cast<const Member*>(lua_touserdata(state, lua_upvalueindex(2)));
    const LuaBox* box = LuaBox::At(state, 1);
    if (box != nullptr && box->type->Is(*member.owner)) {
        const TypeRecord* first =
            member.Parameters() > 0 ? &member.invoke.signature->types[1] : nullptr;
        const bool isArgument =
            first != nullptr && first->fits != &Bind<Value>::Fits && first->fits(state, 1);
        if (!isArgument) lua_remove(state, 1);
    }
    lua_pushvalue(state, lua_upvalueindex(1));
    lua_insert(state, 1);
    lua_call(state, lua_gettop(state) - 1, LUA_MULTRET);
    return lua_gettop(state);
}

/// Fills the table on top of the stack with the callables of one kind, inherited ones too.
void SetCallables(lua_State* state, const Class& type, Member::Kind kind,
                  bool isThroughObject = false) {
    std::vector<std::pair<std::string_view, Overloads>> byName;
    for (const Class* at = &type; at != nullptr; at = at->Base()) {
        for (const Member& member : at->Members()) {
            if (member.kind != kind) continue;
            auto found = std::find_if(byName.begin(), byName.end(),
                                      [&](const auto& each) { return each.first == member.name; });
            if (found == byName.end())
                found = byName.emplace(byName.end(), member.name, Overloads());
            found->second.push_back(&member);
        }
    }
    for (auto& [name, overloads] : byName) {
        lua_pushlstring(state, name.data(), name.size());
        const Member* first = overloads.front();
        PushCallable(state, std::move(overloads));
        if (isThroughObject) {
            lua_pushlightuserdata(state, const_cast<Member*>(first));
            lua_pushcclosure(state, &CallThroughObject, 2);
        }
        lua_rawset(state, -3);
    }
}

/// Pushes a table of the readers, or writers, of the properties of these kinds; of one name the
/// first kind's. False and nothing pushed when there are none.
bool PushAccessors(lua_State* state, const Class& type, std::initializer_list<Member::Kind> kinds,
                   Callable Member::*accessor) {
    bool any = false;
    lua_newtable(state);
    for (const Member::Kind kind : kinds) {
        for (const Class* at = &type; at != nullptr; at = at->Base()) {
            for (const Member& member : at->Members()) {
                if (member.kind != kind || !(member.*accessor)) continue;
                any = true;
                lua_pushlstring(state, member.name.data(), member.name.size());
                if (lua_rawget(state, -2) == LUA_TNIL) {
                    lua_pushlstring(state, member.name.data(), member.name.size());
                    lua_pushlightuserdata(state, const_cast<Callable*>(&(member.*accessor)));
                    lua_rawset(state, -4);
                }
                lua_pop(state, 1);
            }
        }
    }
    if (!any) lua_pop(state, 1);
    return any;
}

// __index of boxes whose class has properties. Upvalues: methods, readers.
int IndexBox(lua_State* state) {
    lua_pushvalue(state, 2);
    if (lua_rawget(state, lua_upvalueindex(1)) != LUA_TNIL) return 1;
    lua_pushvalue(state, 2);
    if (lua_rawget(state, lua_upvalueindex(2)) == LUA_TNIL) return 1;
    const auto& read = *static_cast<const Callable*>(lua_touserdata(state, -1));
    lua_settop(state, 1);
    return Call(state, read);
}

// __newindex of boxes. Upvalues: writers, the class name.
int WriteBox(lua_State* state) {
    lua_pushvalue(state, 2);
    if (lua_rawget(state, lua_upvalueindex(1)) == LUA_TNIL) {
        return luaL_error(state, "%s has no field %s to write",
                          lua_tostring(state, lua_upvalueindex(2)),
                          luaL_tolstring(state, 2, nullptr));
    }
    const auto& write = *static_cast<const Callable*>(lua_touserdata(state, -1));
    lua_pop(state, 1);
    lua_remove(state, 2);
    if (write.receiver == nullptr) lua_remove(state, 1);  // it belongs to the class
    return Call(state, write);
}

int BoxText(lua_State* state) {
    const std::string text = ReadValue(state, 1).Text();
    lua_pushlstring(state, text.data(), text.size());
    return 1;
}

int BoxEquals(lua_State* state) {
    const Value a = ReadValue(state, 1);
    const Value b = ReadValue(state, 2);
    lua_pushboolean(state, a == b);
    return 1;
}

int FreeRecord(lua_State* state) {
    using Pointer = std::shared_ptr<void>;
    auto* box = static_cast<LuaBox*>(lua_touserdata(state, 1));
    reinterpret_cast<Pointer*>(box->content)->~Pointer();
    return 0;
}

const void* MetatableKey(const Class& type, bool owning) {
    return reinterpret_cast<const char*>(&type) + (owning ? 1 : 0);
}

/// The metatable of a class's boxes; boxes that own a shared record need one that frees it.
void PushMetatable(lua_State* state, const Class& type, bool owning) {
    if (lua_rawgetp(state, LUA_REGISTRYINDEX, MetatableKey(type, owning)) != LUA_TNIL) return;
    lua_pop(state, 1);
    luaL_checkstack(state, 12, nullptr);
    lua_newtable(state);

    // An object also finds what belongs to its class.
    const std::initializer_list<Member::Kind> properties = {Member::Kind::Property,
                                                            Member::Kind::StaticProperty};
    lua_newtable(state);
    SetCallables(state, type, Member::Kind::Static, /*isThroughObject=*/true);
    SetCallables(state, type, Member::Kind::Method);
    if (PushAccessors(state, type, properties, &Member::invoke)) {
        lua_pushcclosure(state, &IndexBox, 2);
    }
    lua_setfield(state, -2, "__index");

    if (!PushAccessors(state, type, properties, &Member::assign)) lua_newtable(state);
    lua_pushstring(state, type.Name().c_str());
    lua_pushcclosure(state, &WriteBox, 2);
    lua_setfield(state, -2, "__newindex");

    lua_pushstring(state, type.Name().c_str());
    lua_setfield(state, -2, "__name");
    lua_pushcfunction(state, &BoxText);
    lua_setfield(state, -2, "__tostring");
    lua_pushcfunction(state, &BoxEquals);
    lua_setfield(state, -2, "__eq");
    lua_pushboolean(state, false);
    lua_setfield(state, -2, "__metatable");  // scripts cannot take it apart
    if (owning) {
        lua_pushcfunction(state, &FreeRecord);
        lua_setfield(state, -2, "__gc");
    }
    for (const Class* at = &type; at != nullptr; at = at->Base()) {
        for (const Member& member : at->Members()) {
            if (member.kind != Member::Kind::Static || !member.name.starts_with("__")) continue;
            PushMember(state, member);  // operators
            lua_setfield(state, -2, member.name.c_str());
        }
    }
    lua_pushvalue(state, -1);
    lua_rawsetp(state, LUA_REGISTRYINDEX, MetatableKey(type, owning));
}

LuaBox& NewBox(lua_State* state, const Class& type, LuaBox::Kind kind, std::size_t size) {
    const std::size_t needed = offsetof(LuaBox, content) + size;
    auto* box = static_cast<LuaBox*>(lua_newuserdatauv(state, std::max(needed, sizeof(LuaBox)), 0));
    box->mark = &LuaBox::kMark;
    box->type = &type;
    box->kind = kind;
    return *box;
}

/// Pushes the userdata that was made for this key before, or nothing. The table of all stays below
/// what is pushed next.
bool PushKnownBox(lua_State* state, lua_Integer key, const Class& type) {
    lua_rawgetp(state, LUA_REGISTRYINDEX, &kBoxes);
    if (lua_rawgeti(state, -1, key) != LUA_TNIL) {
        const auto* box = static_cast<const LuaBox*>(lua_touserdata(state, -1));
        // A record that comes back as its base is still the same one.
        if (box->kind == LuaBox::Kind::Object || box->type == &type ||
            (box->kind == LuaBox::Kind::Record && box->type->Is(type))) {
            lua_remove(state, -2);
            return true;
        }
    }
    lua_pop(state, 1);
    return false;
}

void RememberBox(lua_State* state, lua_Integer key) {
    lua_pushvalue(state, -1);
    lua_rawseti(state, -3, key);
    lua_remove(state, -2);
}

lua_Integer KeyOf(const Handle<Object>& object) {
    return static_cast<lua_Integer>(object.id() & INT64_MAX);
}

lua_Integer KeyOf(const void* address) {
    // Ids of objects are positive; addresses become negative, so the two never meet.
    return -static_cast<lua_Integer>(reinterpret_cast<std::uintptr_t>(address));
}

// ---- the table of a class, for its static members ----

// __index. Upvalue: readers.
int IndexClass(lua_State* state) {
    lua_pushvalue(state, 2);
    if (lua_rawget(state, lua_upvalueindex(1)) == LUA_TNIL) return 1;
    const auto& read = *static_cast<const Callable*>(lua_touserdata(state, -1));
    lua_settop(state, 0);
    return Call(state, read);
}

// __newindex. Upvalue: writers. Unknown names become fields of the table, as in any table.
int WriteClass(lua_State* state) {
    lua_pushvalue(state, 2);
    if (lua_rawget(state, lua_upvalueindex(1)) == LUA_TNIL) {
        lua_pop(state, 1);
        lua_rawset(state, 1);
        return 0;
    }
    const auto& write = *static_cast<const Callable*>(lua_touserdata(state, -1));
    lua_pushvalue(state, 3);
    lua_replace(state, 1);
    lua_settop(state, 1);
    return Call(state, write);
}

// __call. Upvalue: the constructors as one function.
int CallClass(lua_State* state) {
    lua_pushvalue(state, lua_upvalueindex(1));
    lua_replace(state, 1);
    lua_call(state, lua_gettop(state) - 1, 1);
    return 1;
}

// __index of the table of all classes: makes each at its first use.
int FindClass(lua_State* state) {
    const Class* type =
        lua_type(state, 2) == LUA_TSTRING ? Class::Find(lua_tostring(state, 2)) : nullptr;
    if (type == nullptr) return 0;
    PushClass(state, *type);
    lua_pushvalue(state, 2);
    lua_pushvalue(state, -2);
    lua_rawset(state, 1);
    return 1;
}

// ---- the standard library ----

/// The seconds that the client has run, frame by frame as its own time. A phone stops it in the
/// background, and what a player is given time to read must not be over when he comes back.
int ClockSeconds(lua_State* state) {
    static int frame = -1;
    static float firstCall = 0;
    if (frame != Time::FrameCount()) {
        frame = Time::FrameCount();
        firstCall = Time::Real();
    }
    // For measurements; never ahead of the next frame.
    constexpr float kMaxInFrame = 0.333f;
    const float inFrame = std::clamp(Time::Real() - firstCall, 0.0f, kMaxInFrame);
    lua_pushnumber(state, static_cast<lua_Number>(Time::UnscaledGame() + inFrame));
    return 1;
}

int DateNow(lua_State* state) {
    lua_pushinteger(
        state, std::chrono::floor<std::chrono::seconds>(Time::Now()).time_since_epoch().count());
    return 1;
}

int LoadModule(lua_State* state) {
    const std::string path = luaL_checkstring(state, 1);
    const std::shared_ptr<LuaCore> core = CoreOf(state);
    std::string failure;
    try {
        for (std::size_t i = 0; i < core->loaders.size(); ++i) {
            const std::optional<std::string> text = core->loaders[i](path);
            if (!text) continue;
            const std::string name = "=" + path;
            if (luaL_loadbufferx(state, text->data(), text->size(), name.c_str(), "t") != LUA_OK) {
                return lua_error(state);
            }
            lua_pushstring(state, path.c_str());
            return 2;
        }
        lua_pushfstring(state, "no module '%s' in the package", path.c_str());
        return 1;
    } catch (const std::exception& e) {
        failure = e.what();
    }
    return luaL_error(state, "module '%s': %s", path.c_str(), failure.c_str());
}

int GetField(lua_State* state) {
    lua_gettable(state, 1);
    return 1;
}

int SetField(lua_State* state) {
    lua_settable(state, 1);
    return 0;
}

}  // namespace

// ---- boxes and values ----

void PushClass(lua_State* state, const Class& type) {
    luaL_checkstack(state, 12, nullptr);
    const void* key = reinterpret_cast<const char*>(&type) + 2;  // beside the metatables' keys
    if (lua_rawgetp(state, LUA_REGISTRYINDEX, key) != LUA_TNIL) return;
    lua_pop(state, 1);
    lua_newtable(state);
    SetCallables(state, type, Member::Kind::Static);
    for (const auto& [name, number] : type.Enumerators()) {
        lua_pushinteger(state, number);
        lua_setfield(state, -2, name.c_str());
    }
    lua_newtable(state);
    if (PushAccessors(state, type, {Member::Kind::StaticProperty}, &Member::invoke)) {
        lua_pushcclosure(state, &IndexClass, 1);
        lua_setfield(state, -2, "__index");
    }
    if (PushAccessors(state, type, {Member::Kind::StaticProperty}, &Member::assign)) {
        lua_pushcclosure(state, &WriteClass, 1);
        lua_setfield(state, -2, "__newindex");
    }
    Overloads constructors;
    for (const Member& member : type.Members()) {
        if (member.kind == Member::Kind::Constructor) constructors.push_back(&member);
    }
    if (!constructors.empty()) {
        PushCallable(state, std::move(constructors));
        lua_pushcclosure(state, &CallClass, 1);
        lua_setfield(state, -2, "__call");
    }
    lua_setmetatable(state, -2);
    lua_pushvalue(state, -1);
    lua_rawsetp(state, LUA_REGISTRYINDEX, key);
}

void Renew(const Lua& lua, const Object& object) {
    lua_State* state = lua.State();
    luaL_checkstack(state, 2, nullptr);
    lua_rawgetp(state, LUA_REGISTRYINDEX, &kBoxes);
    lua_pushnil(state);
    lua_rawseti(state, -2, KeyOf(Handle<Object>(&object)));
    lua_pop(state, 1);
}

bool IsCurrent(lua_State* state, int index) {
    const LuaBox* box = LuaBox::At(state, index);
    if (box == nullptr || box->kind != LuaBox::Kind::Object) return true;
    luaL_checkstack(state, 2, nullptr);
    lua_rawgetp(state, LUA_REGISTRYINDEX, &kBoxes);
    lua_rawgeti(state, -1, KeyOf(*reinterpret_cast<const Handle<Object>*>(box->content)));
    const bool isCurrent = lua_touserdata(state, -1) == box;
    lua_pop(state, 2);
    return isCurrent;
}

void LuaBox::PushObject(lua_State* state, const Object* object) {
    const Handle<Object> handle(object);
    if (!handle) {
        lua_pushnil(state);
        return;
    }
    const lua_Integer key = KeyOf(handle);
    luaL_checkstack(state, 6, nullptr);
    if (PushKnownBox(state, key, Class::Of<Object>())) return;
    const Class& type = handle->GetClass();
    LuaBox& box = NewBox(state, type, Kind::Object, sizeof(Handle<Object>));
    new (box.content) Handle<Object>(handle);
    PushMetatable(state, type, false);
    lua_setmetatable(state, -2);
    RememberBox(state, key);
}

void LuaBox::PushRecord(lua_State* state, const SharedRecord& record) {
    if (record.data == nullptr) {
        lua_pushnil(state);
        return;
    }
    const lua_Integer key = KeyOf(record.data.get());
    luaL_checkstack(state, 6, nullptr);
    if (PushKnownBox(state, key, *record.type)) return;
    LuaBox& box = NewBox(state, *record.type, Kind::Record, sizeof(std::shared_ptr<void>));
    new (box.content) std::shared_ptr<void>(record.data);
    PushMetatable(state, *record.type, true);
    lua_setmetatable(state, -2);
    RememberBox(state, key);
}

void LuaBox::PushPlain(lua_State* state, void* address, const Class& type) {
    const lua_Integer key = KeyOf(address);
    luaL_checkstack(state, 6, nullptr);
    if (PushKnownBox(state, key, type)) return;
    LuaBox& box = NewBox(state, type, Kind::Plain, sizeof(void*));
    new (box.content) void*(address);
    PushMetatable(state, type, false);
    lua_setmetatable(state, -2);
    RememberBox(state, key);
}

void* LuaBox::PushCopy(lua_State* state, const Class& type, std::size_t size) {
    luaL_checkstack(state, 3, nullptr);
    LuaBox& box = NewBox(state, type, Kind::Copy, size);
    PushMetatable(state, type, false);
    lua_setmetatable(state, -2);
    return box.content;
}

LuaBox* LuaBox::OfTable(lua_State* state, int index) {
    luaL_checkstack(state, 1, nullptr);
    LuaBox* box = lua_rawgetp(state, index, &kObject) == LUA_TUSERDATA ? At(state, -1) : nullptr;
    lua_pop(state, 1);  // the table keeps it
    return box;
}

void RaiseBadArgument(lua_State* state, int index, const char* expected) {
    // luaL_typeerror would name our userdata by its metatable; a gone object says so itself.
    lua_pushfstring(state, "%s expected, got %s", expected, ArgumentType(state, index).c_str());
    if (index < 0) luaL_error(state, "in a table: %s", lua_tostring(state, -1));
    luaL_argerror(state, index, lua_tostring(state, -1));
    std::abort();  // neither of them returns
}

void RaiseBadArgument(lua_State* state, int index, const Class& expected) {
    RaiseBadArgument(state, index, expected.Name().c_str());
}

void RaiseNoReceiver(lua_State* state, const Class& type) {
    // Without a box somebody wrote "." in place of ":".
    if (LuaBox::At(state, 1) == nullptr) RaiseBadArgument(state, 1, type);
    luaL_error(state, "%s: the object is gone", type.Name().c_str());
    std::abort();
}

void ThrowBadValue(const Value& value, std::string_view expected) {
    const auto* object = value.If<Handle<Object>>();
    const Class* type = object != nullptr && *object ? &object->get()->GetClass() : nullptr;
    throw BadValue(
        fmt::format("expected {}, got {}", expected,
                    type != nullptr ? std::string_view(type->Name()) : value.KindName()));
}

std::int32_t CheckedEnumerator(const Class& type, std::int64_t number) {
    bool hasLower = type.Enumerators().empty();
    bool hasHigher = hasLower;
    for (const auto& [name, enumerator] : type.Enumerators()) {
        hasLower |= enumerator <= number;
        hasHigher |= enumerator >= number;
    }
    if (!hasLower || !hasHigher || !std::in_range<std::int32_t>(number)) {
        throw BadValue(fmt::format("there is no {} {}", type.Name(), number));
    }
    return static_cast<std::int32_t>(number);
}

void PushFailure(lua_State* state, const std::exception& failure) {
    luaL_where(state, 1);
    lua_pushstring(state, failure.what());
    lua_concat(state, 2);
}

void PushValue(lua_State* state, const Value& value) {
    luaL_checkstack(state, 6, nullptr);
    std::visit(
        [state](const auto& content) {
            using T = std::remove_cvref_t<decltype(content)>;
            if constexpr (std::is_same_v<T, std::monostate>) {
                lua_pushnil(state);
            } else if constexpr (std::is_same_v<T, ScriptNumber>) {
                content.isWhole ? lua_pushinteger(state, content.whole)
                                : lua_pushnumber(state, content.real);
            } else if constexpr (std::is_same_v<T, EnumValue>) {
                lua_pushinteger(state, content.number);
            } else if constexpr (std::is_same_v<T, SharedRecord>) {
                LuaBox::PushRecord(state, content);
            } else if constexpr (std::is_same_v<T, Args>) {
                content ? Bind<ValueList>::Push(state, *content) : lua_pushnil(state);
            } else if constexpr (std::is_same_v<T, std::shared_ptr<const ValueMap>>) {
                lua_newtable(state);
                for (const auto& [name, each] : *content) {
                    lua_pushlstring(state, name.data(), name.size());
                    PushValue(state, each);
                    lua_rawset(state, -3);
                }
            } else {
                Bind<T>::Push(state, content);
            }
        },
        value.Raw());
}

Value ReadValue(lua_State* state, int index) {
    switch (lua_type(state, index)) {
        case LUA_TBOOLEAN:
            return lua_toboolean(state, index) != 0;
        case LUA_TNUMBER:
            if (lua_isinteger(state, index)) {
                return ScriptNumber::Whole(lua_tointeger(state, index));
            }
            return ScriptNumber::Real(lua_tonumber(state, index));
        case LUA_TSTRING:
            return Bind<std::string>::Get(state, index);
        case LUA_TTABLE:
            return LuaTable::Read(state, index);
        case LUA_TFUNCTION:
            if (lua_tocfunction(state, index) != nullptr && lua_getupvalue(state, index, 1)) {
                LuaBox* box = LuaBox::At(state, -1);
                const bool isAction = box != nullptr && box->type == &Class::Of<Action>();
                const Action action = isAction ? *static_cast<Action*>(box->Self()) : Action();
                lua_pop(state, 1);
                if (isAction) return action;
            }
            return LuaFunction::Read(state, index);
        case LUA_TUSERDATA:
            break;
        default:
            return {};
    }
    LuaBox* box = LuaBox::At(state, index);
    if (box == nullptr) return {};
    switch (box->kind) {
        case LuaBox::Kind::Object:
            return *reinterpret_cast<Handle<Object>*>(box->content);
        case LuaBox::Kind::Record:
            return SharedRecord{*reinterpret_cast<std::shared_ptr<void>*>(box->content), box->type};
        case LuaBox::Kind::Plain:
            return SharedRecord{{std::shared_ptr<void>(), box->Self()}, box->type};
        case LuaBox::Kind::Copy:
            return box->type->toValue != nullptr ? box->type->toValue(box->content) : Value();
    }
    return {};
}

Args Bind<Args>::Get(lua_State* state, int index) {
    if (lua_isnoneornil(state, index)) return nullptr;
    if (!lua_istable(state, index)) RaiseBadArgument(state, index, "table");
    return std::make_shared<ValueList>(Bind<ValueList>::Get(state, index));
}

// ---- references ----

LuaReference::LuaReference(lua_State* state)
    : core_(CoreOf(state)), reference_(luaL_ref(state, LUA_REGISTRYINDEX)) {}

LuaReference::~LuaReference() {
    if (core_->state != nullptr) luaL_unref(core_->state, LUA_REGISTRYINDEX, reference_);
}

lua_State* LuaReference::State() const { return core_->state; }

void LuaReference::Push(lua_State* state) const {
    if (core_->state != nullptr) {
        lua_rawgeti(state, LUA_REGISTRYINDEX, reference_);
    } else {
        lua_pushnil(state);
    }
}

std::shared_ptr<LuaFunction> LuaFunction::Read(lua_State* state, int index) {
    if (!lua_isfunction(state, index)) return nullptr;
    const void* identity = lua_topointer(state, index);
    std::weak_ptr<LuaFunction>& known = CoreOf(state)->functions[identity];
    if (auto function = known.lock()) return function;
    lua_pushvalue(state, index);
    std::shared_ptr<LuaFunction> function(new LuaFunction(state, identity));
    known = function;
    return function;
}

std::shared_ptr<LuaFunction> LuaFunction::In(const Value& value) {
    const auto* function = value.If<std::shared_ptr<LuaFunction>>();
    return function != nullptr ? *function : nullptr;
}

LuaFunction::~LuaFunction() { core_->functions.erase(identity_); }

ValueList LuaFunction::Call(std::span<const Value> arguments) const {
    lua_State* state = detail::PrepareCall(*this, static_cast<int>(arguments.size()));
    const int handler = lua_gettop(state) - 1;
    for (const Value& argument : arguments) PushValue(state, argument);
    detail::CallLua(state, static_cast<int>(arguments.size()), LUA_MULTRET);
    luaL_checkstack(state, 8, nullptr);
    ValueList results;
    for (int i = handler + 1; i <= lua_gettop(state); ++i) results.push_back(ReadValue(state, i));
    lua_settop(state, handler - 1);
    return results;
}

bool LuaFunction::Takes(int arguments) const {
    lua_State* state = State();
    if (state == nullptr) return false;
    luaL_checkstack(state, 1, nullptr);
    Push(state);
    lua_Debug about;
    lua_getinfo(state, ">u", &about);
    return about.nparams == arguments || about.isvararg != 0;
}

std::shared_ptr<LuaTable> LuaTable::Read(lua_State* state, int index) {
    if (!lua_istable(state, index)) return nullptr;
    lua_pushvalue(state, index);
    return std::shared_ptr<LuaTable>(new LuaTable(state));
}

Value LuaTable::Get(const Value& key) const {
    lua_State* state = State();
    if (state == nullptr) return {};
    luaL_checkstack(state, 8, nullptr);
    Push(state);
    PushValue(state, key);
    Protected(state, &GetField, 2, 1);
    Value value = ReadValue(state, -1);
    lua_pop(state, 2);
    return value;
}

void LuaTable::Set(const Value& key, const Value& value) const {
    lua_State* state = State();
    if (state == nullptr) return;
    luaL_checkstack(state, 8, nullptr);
    Push(state);
    PushValue(state, key);
    PushValue(state, value);
    Protected(state, &SetField, 3, 0);
    lua_pop(state, 1);
}

void LuaTable::SetMetatable(const LuaTable& metatable) const {
    lua_State* state = State();
    if (state == nullptr) return;
    Push(state);
    metatable.Push(state);
    lua_setmetatable(state, -2);
    lua_pop(state, 1);
}

std::vector<std::pair<Value, Value>> LuaTable::Entries() const {
    std::vector<std::pair<Value, Value>> entries;
    lua_State* state = State();
    if (state == nullptr) return entries;
    luaL_checkstack(state, 8, nullptr);
    Push(state);
    lua_pushnil(state);
    while (lua_next(state, -2) != 0) {
        entries.emplace_back(ReadValue(state, -2), ReadValue(state, -1));
        lua_pop(state, 1);
    }
    lua_pop(state, 1);
    return entries;
}

std::size_t LuaTable::Length() const {
    lua_State* state = State();
    if (state == nullptr) return 0;
    luaL_checkstack(state, 1, nullptr);
    Push(state);
    const std::size_t length = lua_rawlen(state, -1);
    lua_pop(state, 1);
    return length;
}

ValueList LuaTable::List() const {
    ValueList list;
    lua_State* state = State();
    if (state == nullptr) return list;
    luaL_checkstack(state, 8, nullptr);
    Push(state);
    const lua_Unsigned length = lua_rawlen(state, -1);
    for (lua_Unsigned i = 1; i <= length; ++i) {
        lua_rawgeti(state, -1, static_cast<lua_Integer>(i));
        list.push_back(ReadValue(state, -1));
        lua_pop(state, 1);
    }
    lua_pop(state, 1);
    return list;
}

void LuaTable::StandFor(Object& object) const {
    lua_State* state = State();
    if (state == nullptr) return;
    luaL_checkstack(state, 8, nullptr);
    Push(state);
    LuaBox::PushObject(state, &object);
    lua_pushvalue(state, -1);
    lua_rawsetp(state, -3, &kObject);
    lua_pushstring(state, "base");
    lua_insert(state, -2);
    lua_rawset(state, -3);
    lua_pop(state, 1);
}

// ---- calls ----

lua_State* detail::PrepareCall(const LuaFunction& function, int arguments) {
    lua_State* state = function.State();
    if (state == nullptr) throw LuaError("the script environment is gone");
    // Every C function starts with LUA_MINSTACK free places, and ours leave half of them.
    if (arguments > LUA_MINSTACK / 2 - 2 && !lua_checkstack(state, arguments + 2)) {
        throw LuaError("the Lua stack is full");
    }
    lua_pushcfunction(state, &Traceback);
    function.Push(state);
    return state;
}

void detail::ThrowLuaError(lua_State* state) {
    const char* text = lua_tostring(state, -1);
    const std::string message = text != nullptr ? text : "a script failed without a message";
    lua_pop(state, 2);
    throw LuaError(message);
}

// ---- the environment ----

Lua::Lua() : core_(std::make_shared<LuaCore>()) {
    lua_State* state = luaL_newstate();
    if (state == nullptr) throw std::bad_alloc();
    core_->state = state;
    // A collection that has begun goes on at the slowest pace, in many frames: at the usual one it
    // goes through the whole heap in a single one. 0 keeps what is set.
    lua_gc(state, LUA_GCINC, /*pause=*/0, /*stepmul=*/1, /*stepsize=*/0);
    // New coroutines copy this pointer, so every stack leads to the core.
    *static_cast<std::shared_ptr<LuaCore>**>(lua_getextraspace(state)) = &core_;

    constexpr luaL_Reg kLibraries[] = {
        {LUA_GNAME, luaopen_base},          {LUA_LOADLIBNAME, luaopen_package},
        {LUA_COLIBNAME, luaopen_coroutine}, {LUA_TABLIBNAME, luaopen_table},
        {LUA_STRLIBNAME, luaopen_string},   {LUA_MATHLIBNAME, luaopen_math},
        {LUA_UTF8LIBNAME, luaopen_utf8},    {LUA_OSLIBNAME, luaopen_os}};
    for (const luaL_Reg& library : kLibraries) {
        luaL_requiref(state, library.name, library.func, 1);
        lua_pop(state, 1);
    }

    lua_newtable(state);
    lua_newtable(state);
    lua_pushstring(state, "v");
    lua_setfield(state, -2, "__mode");
    lua_setmetatable(state, -2);
    lua_rawsetp(state, LUA_REGISTRYINDEX, &kBoxes);

    // Modules come from the loaders alone, after those that are there already.
    lua_getglobal(state, "package");
    lua_createtable(state, 2, 0);
    lua_getfield(state, -2, "searchers");
    lua_rawgeti(state, -1, 1);
    lua_rawseti(state, -3, 1);
    lua_pop(state, 1);
    lua_pushcfunction(state, &LoadModule);
    lua_rawseti(state, -2, 2);
    lua_setfield(state, -2, "searchers");
    lua_pop(state, 1);

    lua_pushcfunction(state, &Traceback);
    luaL_loadbufferx(state, kPrelude.data(), kPrelude.size(), "=prelude", "t");
    lua_pushcfunction(state, &ClockSeconds);
    lua_pushcfunction(state, &DateNow);
    lua_getglobal(state, "load");
    detail::CallLua(state, 3, 0);
    lua_pop(state, 1);
    if (Time::IsFixed()) Run(kSameEachTime, "=prelude");
}

Lua::~Lua() {
    lua_State* state = core_->state;
    // Finalisers run inside and may still ask for the core.
    lua_close(state);
    core_->state = nullptr;
    core_->loaders.clear();
}

lua_State* Lua::State() const { return core_->state; }

std::shared_ptr<LuaTable> Lua::Globals() const {
    lua_pushglobaltable(core_->state);
    auto globals = LuaTable::Read(core_->state, -1);
    lua_pop(core_->state, 1);
    return globals;
}

std::shared_ptr<LuaTable> Lua::NewTable() const {
    lua_newtable(core_->state);
    auto table = LuaTable::Read(core_->state, -1);
    lua_pop(core_->state, 1);
    return table;
}

ValueList Lua::Run(std::string_view text, const std::string& chunkName,
                   const LuaTable* environment) {
    lua_State* state = core_->state;
    luaL_checkstack(state, 8, nullptr);
    const std::string name = "=" + chunkName;
    if (luaL_loadbufferx(state, text.data(), text.size(), name.c_str(), "t") != LUA_OK) {
        const std::string message = lua_tostring(state, -1);
        lua_pop(state, 1);
        throw LuaError(message);
    }
    if (environment != nullptr) {
        environment->Push(state);
        lua_setupvalue(state, -2, 1);
    }
    const std::shared_ptr<LuaFunction> chunk = LuaFunction::Read(state, -1);
    lua_pop(state, 1);
    return chunk->Call({});
}

void Lua::ExposeClasses(const std::string& table) {
    lua_State* state = core_->state;
    lua_newtable(state);
    lua_newtable(state);
    lua_pushcfunction(state, &FindClass);
    lua_setfield(state, -2, "__index");
    lua_setmetatable(state, -2);
    lua_setglobal(state, table.c_str());
}

void Lua::AddLoader(std::function<std::optional<std::string>(const std::string& path)> loader) {
    core_->loaders.push_back(std::move(loader));
}

void Lua::Step() {
    // As if so much had been allocated. A forced step would go through the whole heap several times
    // a second, garbage or not.
    constexpr int kKilobytes = 128;
    lua_gc(core_->state, LUA_GCSTEP, kKilobytes);
}

void Lua::Collect() { lua_gc(core_->state, LUA_GCCOLLECT); }

std::size_t Lua::Memory() const {
    return static_cast<std::size_t>(lua_gc(core_->state, LUA_GCCOUNT)) * 1024 +
           static_cast<std::size_t>(lua_gc(core_->state, LUA_GCCOUNTB));
}

}  // namespace engine
