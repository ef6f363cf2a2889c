#pragma once

#include <memory>
#include <string>

#include "engine/lua/Lua.h"

namespace game {

/// An object of a hot-update class as the core holds it. It keeps the load of the module that it
/// comes from alive.
class HotfixObject {
public:
    HotfixObject() = default;
    explicit HotfixObject(std::shared_ptr<engine::LuaTable> instance)
        : instance_(std::move(instance)) {}

    explicit operator bool() const { return instance_ != nullptr; }
    const std::shared_ptr<engine::LuaTable>& Instance() const { return instance_; }

    /// Whether its class derives from that one, or from that base of the core.
    bool Is(const char* className) const;
    /// The method of its class, or one that the class inherits, that takes so many arguments; null
    /// when there is none.
    std::shared_ptr<engine::LuaFunction> FindMethod(const std::string& name, int arguments) const;
    /// What its "ToString" says, else the full name of its class.
    std::string Text() const;

private:
    std::shared_ptr<engine::LuaTable> instance_;
};

}  // namespace game
