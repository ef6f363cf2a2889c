#pragma once

#include <memory>

#include "engine/base/Value.h"
#include "engine/lua/Lua.h"

namespace game {

/// A method of the hot-update module, found once and called many times with boxed values. The list
/// of arguments belongs to the handle: a call that gives fewer than the method takes leaves the
/// others as they were in the call before.
class ILMethod {
public:
    /// `receiver` is null for a static method. `method` may be missing; then a call is an error.
    ILMethod(std::string name, std::shared_ptr<engine::LuaFunction> method, int paramCount,
             std::shared_ptr<engine::LuaTable> receiver = nullptr);

    template <class... A>
    engine::Value Run(const A&... arguments) {
        return RunList({engine::Value(arguments)...});
    }
    engine::Value RunList(const engine::ValueList& arguments);

    bool HasMethod() const { return method_ != nullptr; }

private:
    std::string name_;
    std::shared_ptr<engine::LuaFunction> method_;
    bool isStatic_;
    engine::ValueList param_;  // the receiver comes first, if there is one
};

/// What the core's code calls the two kinds.
using IStaticMethod = ILMethod;
using IInstanceMethod = ILMethod;

}  // namespace game
