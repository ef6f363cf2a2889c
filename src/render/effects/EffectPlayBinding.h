#pragma once

#include <string>

#include "engine/lua/LuaIdentity.h"
#include "engine/lua/LuaStack.h"
#include "render/effects/EffectPlay.h"

namespace game {

/// A script's list of effects: the table itself, and what still plays of it.
struct EffectTable {
    std::shared_ptr<engine::LuaTable> table;
    EffectObjects effects;
};

}  // namespace game

namespace engine {

/// Scripts get and give the effect's object, which is a new one for them in each play.
template <>
struct Bind<game::EffectPlay> {
    using Object = Bind<SceneObject*>;

    static bool Fits(lua_State* state, int index) { return Object::Fits(state, index); }
    static game::EffectPlay Get(lua_State* state, int index) {
        SceneObject* effect = Object::Get(state, index);
        return IsCurrent(state, index) ? effect : nullptr;
    }
    static void Push(lua_State* state, const game::EffectPlay& value) {
        Object::Push(state, value.get());
    }
    static game::EffectPlay From(const Value& value) { return Object::From(value); }
    static Value To(const game::EffectPlay& value) { return Object::To(value.get()); }
    static std::string Name() { return "SceneObject"; }
};

template <>
struct Bind<game::EffectTable> : BindList {
    using Table = Bind<std::shared_ptr<LuaTable>>;
    using Effects = Bind<game::EffectObjects>;

    static game::EffectTable Get(lua_State* state, int index) {
        return {Table::Get(state, index), Effects::Get(state, index)};
    }
    static game::EffectTable From(const Value& value) {
        return {Table::From(value), Effects::From(value)};
    }
    static std::string Name() { return "{SceneObject}"; }
};

}  // namespace engine
