#pragma once

#include <string>

#include "engine/lua/LuaStack.h"
#include "render/effects/EffectPlay.h"

namespace engine {

/// Scripts get and give the effect's object.
template <>
struct Bind<game::EffectPlay> {
    using Object = Bind<SceneObject*>;

    static bool Fits(lua_State* state, int index) { return Object::Fits(state, index); }
    static game::EffectPlay Get(lua_State* state, int index) { return Object::Get(state, index); }
    static void Push(lua_State* state, const game::EffectPlay& value) {
        Object::Push(state, value.get());
    }
    static game::EffectPlay From(const Value& value) { return Object::From(value); }
    static Value To(const game::EffectPlay& value) { return Object::To(value.get()); }
    static std::string Name() { return "SceneObject"; }
};

}  // namespace engine
