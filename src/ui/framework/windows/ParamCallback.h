#pragma once

#include <memory>
#include <string>
#include <utility>

#include "engine/base/Class.h"
#include "engine/base/Delegate.h"
#include "engine/base/Value.h"
#include "engine/lua/Lua.h"
#include "engine/scene/SceneObject.h"

namespace game {

/// Boxes a native callback with arguments as a window parameter. An `Action` is a value as it is.
template <class... A>
engine::Value BoxCallback(engine::Delegate<void(A...)> callback) {
    using Callback = engine::Delegate<void(A...)>;
    return engine::SharedRecord{std::make_shared<Callback>(std::move(callback)),
                                &engine::Class::Of<Callback>()};
}

/// Returns the callback that a window parameter stands for: a script function, a native callback,
/// or the name of a method, which is sent to the scene object `target`. Empty for anything else.
template <class... A>
engine::Delegate<void(A...)> ParamCallback(const engine::Value& param,
                                           const engine::Value& target = {}) {
    using Callback = engine::Delegate<void(A...)>;
    if (auto function = engine::LuaFunction::In(param)) {
        return Callback::Closure([function = std::move(function)](A... arguments) {
            function->Call(engine::ValueList{engine::Value(arguments)...});
        });
    }
    if (const auto* name = param.If<std::string>()) {
        const auto* object = target.If<engine::Handle<engine::Object>>();
        if (name->empty() || object == nullptr) return {};
        return Callback::Closure([object = *object, name = *name](A... arguments) {
            if (auto* receiver = dynamic_cast<engine::SceneObject*>(object.get())) {
                receiver->SendMessage(name, engine::ValueList{engine::Value(arguments)...}, false);
            }
        });
    }
    if constexpr (sizeof...(A) == 0) {
        if (const auto* action = param.If<engine::Action>()) return *action;
    } else if (const auto* boxed = param.If<engine::SharedRecord>()) {
        if (boxed->type == &engine::Class::Of<Callback>()) {
            return *static_cast<const Callback*>(boxed->data.get());
        }
    }
    return {};
}

}  // namespace game
