#pragma once

#include <concepts>
#include <memory>
#include <string>
#include <utility>

#include "engine/lua/LuaStack.h"
#include "script/hotfix/HotfixImpl.h"
#include "script/lua/DefineLuaDelegate.h"

// The typed calls into both script layers. Only sources include this, and only those that fetch
// script functions, call listeners or hand calls on to hot-update objects.
namespace game {

template <class Callback>
void DefineLuaDelegate::GetFunc(const char* tableName, const char* funcName, Callback& func) {
    func = engine::Bind<Callback>::From(FindField(tableName, funcName));
}

/// What a call gives when the hot-update class does not have the method: nothing, or zeros.
template <class R>
R NeutralResult() {
    if constexpr (std::is_same_v<R, engine::Color>) return {0, 0, 0, 0};
    return R();
}

template <class R, class... A>
R HotfixSlot<engine::Delegate<R(A...)>>::Invoke(A... arguments) {
    if (!std::exchange(isInvokeGot_, true)) {
        invoke_ = instance_.FindMethod("Invoke", sizeof...(A));
    }
    if (!invoke_) return NeutralResult<R>();
    const std::shared_ptr<engine::LuaFunction> invoke = invoke_;  // it may replace itself
    if (!instance_) return engine::Invoke<R>(*invoke, arguments...);
    return engine::Invoke<R>(*invoke, instance_.Instance(), arguments...);
}

/// An overridable operation that a core object hands on to the object of the hot-update module that
/// it stands for.
template <class Signature>
class HotfixMethod;
template <class R, class... A>
class HotfixMethod<R(A...)> {
public:
    explicit HotfixMethod(const char* name) : name_(name) {}

    /// Neutral when the class does not have the method.
    R operator()(const HotfixObject& instance, const A&... arguments) {
        if (!std::exchange(isGot_, true)) method_ = instance.FindMethod(name_, sizeof...(A));
        if (!method_) return NeutralResult<R>();
        return engine::Invoke<R>(*method_, instance.Instance(), arguments...);
    }

    /// For an override that calls the operation of its base, which leads here again: that call does
    /// nothing.
    void Once(const HotfixObject& instance, const A&... arguments) {
        if (isRunning_) return;
        struct Running {
            bool& flag;
            explicit Running(bool& target) : flag(target) { flag = true; }
            ~Running() { flag = false; }
        } const running(isRunning_);
        (*this)(instance, arguments...);
    }

private:
    const char* name_;
    std::shared_ptr<engine::LuaFunction> method_;
    bool isGot_ = false;
    bool isRunning_ = false;
};

}  // namespace game

namespace engine {

/// A listener slot takes objects of classes that name its kind, and functions. It gives back what
/// it was given.
template <std::derived_from<game::HotfixListener> T>
struct Bind<T> {
    static bool Fits(lua_State* state, int index) {
        return lua_isnoneornil(state, index) || lua_istable(state, index) ||
               lua_isfunction(state, index);
    }
    static T Get(lua_State* state, int index) {
        if (lua_isnoneornil(state, index)) return T();
        if (lua_isfunction(state, index)) return T(LuaFunction::Read(state, index));
        const game::HotfixObject object(LuaTable::Read(state, index));
        if (!object.Is(T::kName)) RaiseBadArgument(state, index, T::kName);
        return T(object);
    }
    static void Push(lua_State* state, const T& value) { PushValue(state, value.Given()); }
    static T From(const Value& value) {
        if (const auto* function = value.If<std::shared_ptr<LuaFunction>>()) return T(*function);
        return T(game::HotfixObject(Bind<std::shared_ptr<LuaTable>>::From(value)));
    }
    static Value To(const T& value) { return value.Given(); }
    static std::string Name() { return "function"; }
};

}  // namespace engine
