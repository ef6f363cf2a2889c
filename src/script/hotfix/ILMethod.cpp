/*
 * Calls a Lua function with a list of arguments that the handle keeps. The constructor lays out
 * that list, with the receiver in front for an instance method, and RunList writes the given
 * values behind it, calls the function and hands back its first result.
 */
#include "script/hotfix/ILMethod.h"

#include <algorithm>
#include <utility>

namespace game {

ILMethod::ILMethod(std::string name, std::shared_ptr<engine::LuaFunction> method, int paramCount,
                   std::shared_ptr<engine::LuaTable> receiver)
    : name_(std::move(name)), method_(std::move(method)), isStatic_(receiver == nullptr) {
    if (paramCount < 0) throw engine::LuaError("a negative parameter count for " + name_);
    if (!isStatic_) param_.emplace_back(std::move(receiver));
    // Two parameters and a receiver give three slots: 0 for the receiver, 1 and 2 for arguments,
    // which stay empty until a call fills them.
    param_.resize(param_.size() + static_cast<std::size_t>(paramCount));
}

engine::Value ILMethod::RunList(const engine::ValueList& arguments) {
    if (method_ == nullptr) {
        throw engine::LuaError("the hot-update module has no method " + name_);
    }
    const std::size_t first = isStatic_ ? 0 : 1;
    // Checked before the copy, which would otherwise write past the end of param_.
    if (arguments.size() > param_.size() - first) {
        throw engine::LuaError("too many arguments for the hot-update method " + name_);
    }
    std::ranges::copy(arguments, param_.begin() + static_cast<std::ptrdiff_t>(first));
    // A copy: the method may be called again while it runs.
    const engine::ValueList results = method_->Call(engine::ValueList(param_));
    return results.empty() ? engine::Value() : results.front();
}

}  // namespace game
