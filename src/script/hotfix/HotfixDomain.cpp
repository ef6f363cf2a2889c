/*
 * Runs hot-update modules as Lua classes. The class system itself is written in Lua, in kRuntime,
 * and C++ reaches it through Call. Each HotfixDomain gets an environment and a table of types from
 * it; Load runs the module's files in that environment, where the function "class" fills the table
 * that later lookups read. The runtime, the adaptors and the listener names are shared by all
 * domains. An adaptor has to be registered before a module that derives from its core class is
 * loaded, because base names are checked when a class is declared.
 */
#include "script/hotfix/HotfixDomain.h"

#include <map>
#include <ranges>
#include <set>
#include <utility>

#include "script/lua/LuaComponent.h"
#include "script/lua/ScriptCalls.h"

namespace game {

namespace {

// How hot-update classes work. `takes` tells whether a function is written for a number of
// arguments, `isBase` whether the core has a class or listener of that name that they may derive
// from, and whether its objects are made by the core.
constexpr std::string_view kRuntime = R"(
local takes, kindOfBase = ...
local runtime = {}

local library = {}
for _, name in ipairs {
    "assert", "coroutine", "error", "getmetatable", "ipairs", "math", "next", "os", "pairs",
    "pcall", "print", "rawequal", "rawget", "rawlen", "rawset", "select", "setmetatable", "string",
    "table", "tonumber", "tostring", "type", "utf8", "xpcall"
} do library[name] = _G[name] end

local function typeOf(target)
    local meta = getmetatable(target)
    return meta and meta.__type or target
end

function runtime.allocate(type) return setmetatable({}, rawget(type, "__instance")) end

function runtime.init(self, ...)
    if self.Init then self:Init(...) end
    return self
end

local function define(types, name, ...)
    if types[name] then error("there is a class " .. name .. " already", 3) end
    local new = {__name = name, __is = {[name] = true}}
    for _, base in ipairs {...} do
        if type(base) == "table" and rawget(base, "__is") then
            if new.__base then error(name .. " derives from two classes", 3) end
            new.__base = base
            new.__core = base.__core
            for each in pairs(base.__is) do new.__is[each] = true end
        else
            local kind = kindOfBase(tostring(base))
            if kind == nil then
                error(name .. " derives from " .. tostring(base) .. ", which is not a class", 3)
            end
            new.__is[base] = true
            if kind then new.__core = base end
        end
    end
    new.__instance = {
        __type = new,
        __name = name,
        __index = not new.__core and new or function(self, key)
            local value = new[key]
            if value == nil and key ~= "base" and rawget(self, "base") then
                value = self.base[key]
            end
            return value
        end,
        __tostring = function(self)
            return new.ToString and new.ToString(self) or name
        end
    }
    types[name] = new
    return setmetatable(new, {
        __index = new.__base,
        __call = function(type, ...)
            if type.__core then error("only the core makes objects of " .. name, 2) end
            return runtime.init(runtime.allocate(type), ...)
        end
    })
end

function runtime.domain(classes)
    local types = {}
    local environment = setmetatable({}, {__index = function(_, name)
        local value = library[name]
        if value == nil then value = classes[name] end
        return value
    end})
    environment._G = environment
    function environment.class(name, ...)
        local new = define(types, name, ...)  -- no tail call, or errors could not name the line
        return new
    end
    return environment, types
end

function runtime.find(target, name, count)
    local type = typeOf(target)
    while type do
        local method = rawget(type, name)
        if method and takes(method, count) then return method end
        type = rawget(type, "__base")
    end
end

function runtime.is(target, name)
    local is = typeOf(target).__is
    return is ~= nil and is[name] ~= nil
end

-- What stands in the client's fields for listeners, to be put back there.
function runtime.listeners(classes)
    local found = {}
    for i, mark in ipairs(classes.HotfixInjectionAttribute.All()) do
        local owner = classes[mark.ClassName]
        owner = owner.Instance or owner
        found[i] = {owner = owner, field = mark.FieldName, listener = owner[mark.FieldName]}
    end
    return found
end

function runtime.putBack(listeners)
    for _, each in ipairs(listeners) do each.owner[each.field] = each.listener end
end

function runtime.create(type) return type() end
function runtime.core(type) return type.__core end
runtime.text = tostring

return runtime
)";

// Made at the first call and never deleted, so it can be used during static initialization and at
// exit, whatever the order of the source files.
std::map<std::string, HotfixDomain::Adaptor>& Adaptors() {
    static auto& adaptors = *new std::map<std::string, HotfixDomain::Adaptor>;
    return adaptors;
}

// The macro turns each signature of the catalogue into a string: one called Foo gives
// "HotfixImpl.Foo", the same text as its kName. A new signature is thus accepted as a base without
// a change here.
bool IsListener(const std::string& name) {
    static const std::set<std::string> names = {
        "HotfixImpl.StandardFunc",
#define CALLBACK(each, ...) "HotfixImpl." #each,
        GAME_SCRIPT_CALLBACKS(CALLBACK) GAME_UPPER_SCRIPT_CALLBACKS(CALLBACK)
#undef CALLBACK
    };
    return names.contains(name);
}

bool Takes(const std::shared_ptr<engine::LuaFunction>& function, int arguments) {
    return function && function->Takes(arguments);
}

/// Whether the core makes the objects; nothing for a name that is not a base class.
std::optional<bool> KindOfBase(const std::string& name) {
    // The three answers steer "define" in the runtime: true makes the name the core class of the
    // new type, false only records it among what the type is, and no value arrives as nil and
    // raises an error.
    if (Adaptors().contains(name)) return true;
    if (IsListener(name)) return false;
    return std::nullopt;
}

/// Calls a function of the runtime and gives its results.
engine::ValueList Call(const char* name, const engine::ValueList& arguments) {
    // Built once, at the first call, so the Lua environment must be up by then. The text is
    // wrapped in a function because its first line takes Takes and KindOfBase from its arguments.
    static const LuaTable& runtime = [&]() -> const LuaTable& {
        const engine::Value chunk = LuaComponent::luaEnv().Run(
            "return function(...) " + std::string(kRuntime) + " end", "hotfix")[0];
        using TakesCall = engine::Delegate<bool(std::shared_ptr<engine::LuaFunction>, int)>;
        using KindCall = engine::Delegate<std::optional<bool>(std::string)>;
        return *new LuaTable(
            engine::Invoke<LuaTable>(**chunk.If<std::shared_ptr<engine::LuaFunction>>(),
                                     TakesCall::To<&Takes>(), KindCall::To<&KindOfBase>()));
    }();
    const engine::Value function = runtime->Get(name);
    return (*function.If<std::shared_ptr<engine::LuaFunction>>())->Call(arguments);
}

// The runtime starts at the class of an object, or at the class itself, and climbs through the
// module's base classes. A method of the right name that does not take the count is passed over,
// so an inherited one can still be found behind it. Core classes are not searched.
std::shared_ptr<engine::LuaFunction> Find(const engine::Value& target, const std::string& name,
                                          int parameters) {
    const engine::ValueList found = Call("find", {target, name, parameters});
    // The Lua function ends without a return when nothing fits, hence the check for an empty list.
    if (found.empty() || found[0].IsNull()) return nullptr;
    return *found[0].If<std::shared_ptr<engine::LuaFunction>>();
}

engine::Value Classes() { return LuaComponent::luaEnv().Run("return Core", "hotfix")[0]; }

constexpr std::string_view kFileMark = "--@ ";

}  // namespace

// ---- objects ----

bool HotfixObject::Is(const char* className) const {
    // The names of a class include its own and those copied from its base class in the module, so
    // an object also counts as its base.
    return instance_ && Call("is", {instance_, className})[0] == engine::Value(true);
}

// An operation with 1 argument is looked up as a function of 2, since Lua methods take self as
// well.
std::shared_ptr<engine::LuaFunction> HotfixObject::FindMethod(const std::string& name,
                                                              int arguments) const {
    return instance_ ? Find(instance_, name, arguments + 1)
                     : nullptr;  // the first one is the object
}

// Goes through Lua's tostring, which gives the result of the class's ToString or, without one, the
// class name.
std::string HotfixObject::Text() const {
    return instance_ ? Call("text", {instance_})[0].Text() : std::string();
}

// ---- the domain ----

HotfixDomain::HotfixDomain() {
    // The order is that of the runtime's return: environment, then types. Globals that the module
    // sets stay in this environment, so two loads do not see each other's. Reads fall back to a
    // fixed list of library names and then to the core's classes.
    const engine::ValueList made = Call("domain", {Classes()});
    environment_ = *made[0].If<LuaTable>();
    types_ = *made[1].If<LuaTable>();
}

// Cuts the module at lines that begin with the file mark and runs each piece under the name on its
// mark. With "--@ a", "x=1", "--@ b", "y=2" on four lines, the first mark ends at 5, the name is
// "a" and 6 characters go; the next mark is then found at 3, so 4 characters, "x=1" and its line
// break, run as "a". Text without a leading mark runs as "Hotfix". Files run in order, so a base
// class has to come before the classes that derive from it.
void HotfixDomain::Load(std::string_view module) {
    while (!module.empty()) {
        std::string name = "Hotfix";
        if (module.starts_with(kFileMark)) {
            // A mark on the last line may lack the line break; the limits keep the cuts inside the
            // text.
            const std::size_t end = std::min(module.find('\n'), module.size());
            name = module.substr(kFileMark.size(), end - kFileMark.size());
            module.remove_prefix(std::min(end + 1, module.size()));
        }
        std::size_t end = module.find("\n" + std::string(kFileMark));
        // The line break stays with the piece before it, so that the rest begins with the mark
        // itself.
        end = end == std::string_view::npos ? module.size() : end + 1;
        LuaComponent::luaEnv().Run(module.substr(0, end), name, environment_.get());
        module.remove_prefix(end);
    }
}

LuaTable HotfixDomain::GetType(const std::string& className) const {
    // The key is the name that was given to "class", not the variable that holds the result.
    const engine::Value type = types_->Get(className);
    if (const auto* table = type.If<LuaTable>()) return *table;
    throw engine::LuaError("the hot-update module has no class " + className);
}

std::vector<LuaTable> HotfixDomain::GetTypes() const {
    std::map<std::string, LuaTable> byName;  // in the same order at each start
    for (const auto& [name, type] : types_->Entries()) byName[name.Text()] = *type.If<LuaTable>();
    const auto types = std::views::values(byName);
    return {types.begin(), types.end()};
}

std::shared_ptr<IStaticMethod> HotfixDomain::GetStaticMethod(const std::string& className,
                                                             const std::string& name,
                                                             int paramCount) const {
    // The count goes in unchanged, as a static method gets no self. If none fits, the object is
    // made around a null function, and the caller has to ask HasMethod.
    return std::make_shared<IStaticMethod>(className + "." + name,
                                           Find(GetType(className), name, paramCount), paramCount);
}

HotfixObject HotfixDomain::Create(const std::string& className) const {
    // The runtime calls the class, which makes the table and runs Init if there is one. For a
    // class with a core base that call raises an error; those go through CreateWrapped.
    return HotfixObject(*Call("create", {GetType(className)})[0].If<LuaTable>());
}

// Records owner, field and present listener for each marked field. Empty fields are recorded too,
// so PutBack also clears what a failed load has put into them.
engine::Value HotfixDomain::Listeners() { return Call("listeners", {Classes()})[0]; }
void HotfixDomain::PutBack(const engine::Value& listeners) { Call("putBack", {listeners}); }

void HotfixDomain::RegisterAdaptor(const std::string& baseName, Adaptor adaptor) {
    // A second registration under the same name replaces the first.
    Adaptors()[baseName] = std::move(adaptor);
}

std::unique_ptr<engine::Object> HotfixDomain::CreateWrapped(const std::string& className) const {
    const LuaTable type = GetType(className);
    // A class inherits the core class of its base in the module, so one that derives only
    // indirectly is found as well.
    const engine::Value base = Call("core", {type})[0];
    if (base.IsNull()) throw engine::LuaError(className + " derives from no core class");
    // The steps have a fixed order. The adaptor needs the table, so that is allocated first,
    // without Init. Init runs last, once the core object exists and StandFor has been called with
    // it. If Init throws, the core object is destroyed with its pointer.
    const HotfixObject instance(*Call("allocate", {type})[0].If<LuaTable>());
    std::unique_ptr<engine::Object> made = Adaptors().at(base.Text())(instance);
    instance.Instance()->StandFor(*made);
    Call("init", {instance.Instance()});
    return made;
}

}  // namespace game
