#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/base/Value.h"

struct lua_State;

namespace engine {

struct LuaCore;

/// An error that a script raised, with its call stack.
class LuaError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

/// Holds a script's value from C++. It may outlive its environment and then is worth nothing.
class LuaReference {
public:
    LuaReference(const LuaReference&) = delete;
    LuaReference& operator=(const LuaReference&) = delete;
    ~LuaReference();

    /// Puts the value on the stack; nil when the environment is gone.
    void Push(lua_State* state) const;
    /// The environment's main stack, null when it is gone.
    lua_State* State() const;

protected:
    /// Takes the value from the top of the stack.
    explicit LuaReference(lua_State* state);

    std::shared_ptr<LuaCore> core_;

private:
    int reference_;
};

/// A script function. The same function gives the same object as long as somebody holds it, so its
/// address is its identity. `Invoke` in LuaStack.h calls it with plain C++ types.
class LuaFunction : public LuaReference {
public:
    static std::shared_ptr<LuaFunction> Read(lua_State* state, int index);
    /// What the value holds; null when that is no function.
    static std::shared_ptr<LuaFunction> In(const Value& value);
    ~LuaFunction();

    /// Calls with boxed values and gives all results. Throws `LuaError`.
    ValueList Call(std::span<const Value> arguments) const;

    /// Whether it is written for so many arguments, or for any number.
    bool Takes(int arguments) const;

private:
    LuaFunction(lua_State* state, const void* identity)
        : LuaReference(state), identity_(identity) {}

    const void* identity_;
};

class LuaTable : public LuaReference {
public:
    static std::shared_ptr<LuaTable> Read(lua_State* state, int index);

    /// Reads honour the `__index` chain, so they may run script code and throw `LuaError`.
    Value Get(const Value& key) const;
    void Set(const Value& key, const Value& value) const;
    void SetMetatable(const LuaTable& metatable) const;
    /// The entries of the table itself, in no order.
    std::vector<std::pair<Value, Value>> Entries() const;
    /// Of its array part, and that part.
    std::size_t Length() const;
    ValueList List() const;

    /// From now on the table goes wherever a script has to give that object, and "base" in it is
    /// the object itself.
    void StandFor(Object& object) const;

private:
    using LuaReference::LuaReference;
};

/// One Lua environment. It takes text only, never bytecode, and gives scripts the standard library
/// without files, processes and native modules. Dates and random numbers follow the engine's clock.
class Lua {
public:
    Lua();
    ~Lua();
    Lua(const Lua&) = delete;
    Lua& operator=(const Lua&) = delete;

    lua_State* State() const;

    std::shared_ptr<LuaTable> Globals() const;
    std::shared_ptr<LuaTable> NewTable() const;

    /// Runs a text and gives its results. With an environment, the text's globals live there.
    ValueList Run(std::string_view text, const std::string& chunkName,
                  const LuaTable* environment = nullptr);

    /// Makes all described classes reachable as fields of a global table of that name.
    void ExposeClasses(const std::string& table);

    /// Asked by `require` after the earlier ones: gives the text of a module, or nothing.
    void AddLoader(std::function<std::optional<std::string>(const std::string& path)> loader);

    /// A step of garbage collection, for once per frame; and a full one.
    void Step();
    void Collect();
    /// Bytes in use by scripts.
    std::size_t Memory() const;

private:
    std::shared_ptr<LuaCore> core_;
};

}  // namespace engine
