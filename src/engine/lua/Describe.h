#pragma once

#include <cstddef>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <tuple>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/Class.h"
#include "engine/lua/LuaStack.h"
#include "engine/scene/Component.h"

// Nobody steps through this code, and its debug information would take longer to write than itself.
#pragma clang attribute push([[gnu::nodebug]], apply_to = hasType(functionType))

namespace engine {

namespace detail {

/// The function type of a callable.
template <class F>
struct Signature;
template <class R, class... A>
struct Signature<R (*)(A...)> {
    using Type = R(A...);
};
template <class R, class C, class... A>
struct Signature<R (C::*)(A...)> : Signature<R (*)(A...)> {};
template <class R, class C, class... A>
struct Signature<R (C::*)(A...) const> : Signature<R (*)(A...)> {};

template <class T>
T* FromSelf(void* self) {
    if constexpr (std::is_base_of_v<Object, T>)
        return static_cast<T*>(static_cast<Object*>(self));
    else
        return static_cast<T*>(self);
}

/// The receiver of a method call from a script, as `FromSelf` takes it; null when it is missing or
/// gone.
template <class T>
void* ReceiverOrNull(lua_State* state) {
    T* self = Bind<T*>::Get(state, 1);
    if constexpr (std::is_base_of_v<Object, T>)
        return static_cast<Object*>(self);
    else
        return self;
}

/// The same, but a script error in place of null.
template <class T>
void* Receiver(lua_State* state) {
    void* self = ReceiverOrNull<T>(state);
    if (self == nullptr) RaiseNoReceiver(state, Class::Of<T>());
    return self;
}

/// What script writers call a type.
template <class T>
[[gnu::noinline]] std::string TypeName();

template <class T>
struct Named {
    static std::string Get() {
        if constexpr (std::is_void_v<T>)
            return "nil";
        else if constexpr (std::is_same_v<T, bool>)
            return "boolean";
        else if constexpr (std::is_integral_v<T>)
            return "integer";
        else if constexpr (std::is_floating_point_v<T>)
            return "number";
        else if constexpr (std::is_convertible_v<T, std::string_view>)
            return "string";
        else if constexpr (std::is_same_v<T, Value>)
            return "any";
        else if constexpr (std::is_same_v<T, LuaTable>)
            return "table";
        else if constexpr (std::is_same_v<T, LuaFunction>)
            return "function";
        else if constexpr (std::is_same_v<T, TypeInside>)
            return "class";
        else if constexpr (std::is_enum_v<T>)
            return Class::Of<T>().IsDescribed() ? Class::Of<T>().Name() : "integer";
        else if constexpr (std::is_pointer_v<T>)
            return TypeName<std::remove_pointer_t<T>>();
        else if constexpr (requires { Bind<T>::Name(); })
            return Bind<T>::Name();
        else {
            const std::string& name = Class::Of<T>().Name();
            return name.substr(name.rfind(':') + 1);  // without the namespace of a hidden class
        }
    }
};
template <class T>
struct Named<std::optional<T>> {
    static std::string Get() { return TypeName<T>() + "?"; }
};
template <class T>
    requires std::is_base_of_v<std::shared_ptr<typename T::element_type>, T>
struct Named<T> : Named<typename T::element_type> {};
template <class T>
struct Named<Handle<T>> : Named<T> {};
template <class T>
struct Named<std::vector<T>> {
    static std::string Get() { return "{" + TypeName<T>() + "}"; }
};
template <class K, class T>
struct Named<std::map<K, T>> {
    static std::string Get() { return "{[" + TypeName<K>() + "] = " + TypeName<T>() + "}"; }
};
template <class A, class B>
struct Named<std::pair<A, B>> {
    static std::string Get() { return TypeName<A>() + ", " + TypeName<B>(); }
};
template <class F>
struct Named<Delegate<F>> {
    static std::string Get() { return "function"; }
};

template <class T>
std::string TypeName() {
    return Named<std::remove_cvref_t<T>>::Get();
}

/// References to engine objects, and to services that are no constants, cross as pointers; all else
/// crosses by value.
template <class T>
inline constexpr bool kAsPointer =
    std::is_lvalue_reference_v<T> && (!std::is_const_v<std::remove_reference_t<T>> ||
                                      std::is_base_of_v<Object, std::remove_cvref_t<T>>);
template <class T>
using PointerTo = std::remove_reference_t<T>*;

/// How many values a result is for a script.
template <class R>
inline constexpr int kResults = 1;
template <class A, class B>
inline constexpr int kResults<std::pair<A, B>> = 2;

/// The code that all members of one signature share. It keeps a line of a description cheap to
/// compile: only the function that it ends in is the member's own.
template <class F>
struct Invoker;
template <class R, class... A>
struct Invoker<R(A...)> {
    using Function = R (*)(void* self, A...);
    using Indexes = std::index_sequence_for<A...>;

    static int FromScript(lua_State* state, int first, AnyFunction function, void* self) {
        return FromScript(state, first, reinterpret_cast<Function>(function), self, Indexes());
    }
    static Value FromValues(AnyFunction function, void* self, std::span<const Value> arguments) {
        return FromValues(reinterpret_cast<Function>(function), self, arguments, Indexes());
    }

    static constexpr TypeRecord kTypes[] = {{&TypeName<R>, nullptr},
                                            {&TypeName<A>, &BindOf<A>::Fits}...};
    static constexpr CallSignature kSignature{kTypes, sizeof...(A), &FromScript, &FromValues};

private:
    template <class T>
    static decltype(auto) Read(lua_State* state, int index) {
        if constexpr (kAsPointer<T>) {
            auto* target = Bind<PointerTo<T>>::Get(state, index);
            if (target == nullptr) RaiseBadArgument(state, index, TypeName<T>().c_str());
            return *target;
        } else {
            return BindOf<T>::Get(state, index);
        }
    }
    template <class T>
    static decltype(auto) Unbox(const Value& value) {
        if constexpr (kAsPointer<T>) {
            auto* target = Bind<PointerTo<T>>::From(value);
            if (target == nullptr) throw MissingObject();
            return *target;
        } else {
            return BindOf<T>::From(value);
        }
    }

    template <std::size_t... I>
    [[gnu::always_inline]] static int FromScript(lua_State* state, [[maybe_unused]] int first,
                                                 Function function, void* self,
                                                 std::index_sequence<I...>) {
        if constexpr (std::is_void_v<R>) {
            function(self, Read<A>(state, first + static_cast<int>(I))...);
            return 0;
        } else if constexpr (kAsPointer<R>) {
            Bind<PointerTo<R>>::Push(
                state, &function(self, Read<A>(state, first + static_cast<int>(I))...));
            return 1;
        } else {
            BindOf<R>::Push(state, function(self, Read<A>(state, first + static_cast<int>(I))...));
            return kResults<std::remove_cvref_t<R>>;
        }
    }

    template <std::size_t... I>
    [[gnu::always_inline]] static Value FromValues(
        Function function, void* self, [[maybe_unused]] std::span<const Value> arguments,
        std::index_sequence<I...>) {
        if constexpr (std::is_void_v<R>) {
            function(self, Unbox<A>(arguments[I])...);
            return {};
        } else if constexpr (kAsPointer<R>) {
            return Bind<PointerTo<R>>::To(&function(self, Unbox<A>(arguments[I])...));
        } else {
            return BindOf<R>::To(function(self, Unbox<A>(arguments[I])...));
        }
    }
};

template <class F>
AnyFunction Any(F* function) {
    return reinterpret_cast<AnyFunction>(function);
}

template <class T, auto F, class S = typename Signature<decltype(F)>::Type>
struct ToMethod;
template <class T, auto F, class R, class... A>
struct ToMethod<T, F, R(A...)> {
    static R Run(void* self, A... arguments) {
        return (FromSelf<T>(self)->*F)(std::forward<A>(arguments)...);
    }
    static Callable Get() { return {&Invoker<R(A...)>::kSignature, Any(&Run), &Receiver<T>}; }
};

/// A free function that takes the receiver as its first argument. One that takes a pointer is also
/// called on an object that is gone, and gets null.
template <class T, auto F, class S = typename Signature<decltype(F)>::Type>
struct ToExtension;
template <class T, auto F, class R, class Self, class... A>
struct ToExtension<T, F, R(Self, A...)> {
    static R Run(void* self, A... arguments) {
        if constexpr (std::is_pointer_v<Self>) {
            return F(FromSelf<T>(self), std::forward<A>(arguments)...);
        } else {
            return F(*FromSelf<T>(self), std::forward<A>(arguments)...);
        }
    }
    static Callable Get() {
        constexpr bool kMayBeGone = std::is_pointer_v<Self>;
        return {&Invoker<R(A...)>::kSignature, Any(&Run),
                kMayBeGone ? &ReceiverOrNull<T> : &Receiver<T>};
    }
};

template <auto F, class S = typename Signature<decltype(F)>::Type>
struct ToStatic;
template <auto F, class R, class... A>
struct ToStatic<F, R(A...)> {
    static R Run(void*, A... arguments) { return F(std::forward<A>(arguments)...); }
    static Callable Get() { return {&Invoker<R(A...)>::kSignature, Any(&Run), nullptr}; }
};

/// Leads the handles inside a copied value to the copy's own parts.
inline void Rebind(Value& value, const Remap& remap) { value = Rebound(value, remap); }
template <class T>
void Rebind(T& value, const Remap& remap) {
    if constexpr (std::is_class_v<T> && !Value::kHolds<T>) {
        Class::Of<T>().CopyFields(&value, &value, remap);
    }
}
template <class T>
    requires std::is_base_of_v<Object, T>
void Rebind(T*& value, const Remap& remap) {
    if (value != nullptr) value = dynamic_cast<T*>(remap(value));
}
template <class T>
void Rebind(Handle<T>& value, const Remap& remap) {
    if (value) value = dynamic_cast<T*>(remap(value.get()));
}
template <class T>
void Rebind(std::vector<T>& values, const Remap& remap) {
    if constexpr (std::is_class_v<T>) {
        for (T& value : values) Rebind(value, remap);
    }
}

/// Copies what a reader gives to where a writer puts it.
template <class Result, class Content>
void CopyField(const Member& field, void* to, const void* from, const Remap& remap) {
    const auto read = reinterpret_cast<Result (*)(void*)>(field.invoke.function);
    const auto write = reinterpret_cast<void (*)(void*, Content)>(field.assign.function);
    Content value = read(const_cast<void*>(from));
    Rebind(value, remap);
    write(to, std::move(value));
}

template <class T>
TypeInside Inside() {
    return {&Class::Of<T>()};
}

/// A value behind a reader and a writer, or behind the address of a variable. `T` is void for one
/// that belongs to the class itself.
template <class T, auto Get, auto Set>
struct Accessor {
    using Source = decltype(Get);
    static constexpr bool kIsVariable =
        std::is_member_object_pointer_v<Source> ||
        (std::is_pointer_v<Source> && std::is_object_v<std::remove_pointer_t<Source>>);
    // A free function whose first argument is the receiver.
    static constexpr bool kIsExtension =
        std::is_invocable_v<Source, std::add_lvalue_reference_t<T>>;

    static decltype(auto) Access([[maybe_unused]] void* self) {
        if constexpr (std::is_member_object_pointer_v<Source>)
            return (FromSelf<T>(self)->*Get);
        else if constexpr (std::is_member_pointer_v<Source>)
            return (FromSelf<T>(self)->*Get)();
        else if constexpr (kIsVariable)
            return (*Get);
        else if constexpr (kIsExtension)
            return Get(*FromSelf<T>(self));
        else
            return Get();
    }
    using Given = decltype(Access(nullptr));
    using Content = std::remove_cvref_t<Given>;

    // Engine objects and singletons stay where they are; all else is copied.
    static constexpr bool kStays = std::is_lvalue_reference_v<Given> &&
                                   (std::is_base_of_v<Object, Content> ||
                                    (std::is_void_v<T> && !std::is_copy_constructible_v<Content>));
    using Result = std::conditional_t<
        kStays, Given,
        std::conditional_t<std::is_lvalue_reference_v<Given>, const Content&, Content>>;
    static constexpr bool kIsWritable = !std::is_null_pointer_v<decltype(Set)> ||
                                        (kIsVariable && std::is_assignable_v<Given, Content>);

    static Result Read(void* self) { return Access(self); }
    static void Write([[maybe_unused]] void* self, Content value) {
        if constexpr (std::is_null_pointer_v<decltype(Set)>)
            Access(self) = std::move(value);
        else if constexpr (std::is_void_v<T>)
            Set(std::move(value));
        else if constexpr (std::is_member_pointer_v<decltype(Set)>)
            (FromSelf<T>(self)->*Set)(std::move(value));
        else
            Set(*FromSelf<T>(self), std::move(value));
    }

    static void AddTo(Class& type, const char* name, Member::Kind kind, bool authored = false) {
        void* (*receiver)(lua_State*) = nullptr;
        if constexpr (!std::is_void_v<T>) receiver = &Receiver<T>;
        Member& member =
            type.Add(name, kind, {&Invoker<Result()>::kSignature, Any(&Read), receiver});
        if constexpr (kIsWritable) {
            member.assign = {&Invoker<void(Content)>::kSignature, Any(&Write), receiver};
            if (authored) member.copy = &CopyField<Result, Content>;
        }
    }
};

}  // namespace detail

/// A free function as a plain Lua function, for environments that need no classes.
template <auto F>
int CallFree(lua_State* state) {
    return Guarded(state, [state] {
        const Callable callable = detail::ToStatic<F>::Get();
        return callable.signature->fromScript(state, 1, callable.function, nullptr);
    });
}

/// Describes a class for templates, calls by name and scripts, one line per member:
///
///     engine::Describe<LuaComponent>("LuaComponent")
///         .Field<&LuaComponent::filePath>("filePath")
///         .Method<&LuaComponent::Initilize>("Initilize");
///
/// Lines with one name are overloads, chosen by the kinds of the arguments; a call that fits none
/// is a script error. A higher layer may describe further members of a class. Inherited members
/// need no line; name the base with `Extends` unless it is `Component` or `Object`.
///
/// A parameter's type says what scripts may pass: pointers, handles and callbacks take nil,
/// references do not, and for texts and lists it is an empty one; floats are finite; enumerations
/// stay in their range unless they are open. Integers take any value.
template <class T>
class Describe {
public:
    explicit Describe(const char* name) : class_(Class::Of<T>()) {
        if (class_.IsDescribed()) return;
        class_.SetName(name);
        if constexpr (std::is_base_of_v<Object, T>) {
            class_.matches = [](const Object& object) {
                return dynamic_cast<const T*>(&object) != nullptr;
            };
        }
        if constexpr (std::is_base_of_v<Component, T> && !std::is_same_v<T, Component>) {
            ComponentClass<T>();
            Extends<Component>();
        } else if constexpr (std::is_base_of_v<Object, T> && !std::is_same_v<T, Object>) {
            Extends<Object>();
        }
        if constexpr (std::is_trivially_copyable_v<T> && std::is_copy_constructible_v<T> &&
                      std::is_class_v<T>) {
            class_.toValue = [](const void* self) {
                return Bind<T>::To(*static_cast<const T*>(self));
            };
        }
    }

    template <class Base>
    Describe& Extends() {
        static_assert(std::is_base_of_v<Base, T>);
        class_.SetBase(Class::Of<Base>(), [](void* self) -> void* {
            return static_cast<Base*>(static_cast<T*>(self));
        });
        return *this;
    }

    /// A value that templates fill and that copies of an object take over.
    template <auto Get, auto Set = nullptr>
    Describe& Field(const char* name) {
        detail::Accessor<T, Get, Set>::AddTo(class_, name, Member::Kind::Property, true);
        return *this;
    }

    /// A value that scripts read, and write where it has a writer; never part of a template. Reader
    /// and writer may be free functions whose first argument is the receiver.
    template <auto Get, auto Set = nullptr>
    Describe& Property(const char* name) {
        detail::Accessor<T, Get, Set>::AddTo(class_, name, Member::Kind::Property);
        return *this;
    }

    /// A method; or a free function whose first argument is the receiver, which is how a higher
    /// layer adds operations. With a pointer there it may be called on an object that is gone.
    /// Trailing values stand in for arguments that a script leaves out.
    template <auto F, class... Trailing>
    Describe& Method(const char* name, Trailing... trailing) {
        using To = std::conditional_t<std::is_member_pointer_v<decltype(F)>, detail::ToMethod<T, F>,
                                      detail::ToExtension<T, F>>;
        return Add(name, Member::Kind::Method, To::Get(), std::move(trailing)...);
    }

    template <auto F, class... Trailing>
    Describe& Static(const char* name, Trailing... trailing) {
        return Add(name, Member::Kind::Static, detail::ToStatic<F>::Get(), std::move(trailing)...);
    }

    /// `&Debuger::OnOff`, or `&Singleton<T>::Instance` and the like.
    template <auto Get, auto Set = nullptr>
    Describe& StaticProperty(const char* name) {
        detail::Accessor<void, Get, Set>::AddTo(class_, name, Member::Kind::StaticProperty);
        return *this;
    }

    /// A described type that belongs to this class: `Core.EntityPKClass.EntityPK`.
    template <class Inside>
    Describe& Type(const char* name) {
        detail::Accessor<void, &detail::Inside<Inside>, nullptr>::AddTo(
            class_, name, Member::Kind::StaticProperty);
        return *this;
    }

    /// A routine may wait for one, until this method says that it is over.
    template <auto IsOver>
    Describe& Awaited() {
        class_.isOver = [](void* self) -> bool { return (detail::FromSelf<T>(self)->*IsOver)(); };
        return *this;
    }

    /// Scripts make a new one by calling the class. Records come as shared ones.
    template <class... A>
    Describe& Constructor() {
        return Add("new", Member::Kind::Constructor, detail::ToStatic<&Make<A...>>::Get());
    }

    Describe& Enumerator(const char* name, T value)
        requires std::is_enum_v<T>
    {
        class_.AddEnumerator(name, static_cast<std::int32_t>(value));
        return *this;
    }

    /// Scripts may pass any number, and each member that takes one has an answer: there is nothing
    /// of an unknown kind. Whoever uses it as an index has to look first.
    Describe& Open()
        requires std::is_same_v<std::underlying_type_t<T>, std::int32_t>
    {
        Bind<T>::isOpen = true;
        return *this;
    }

private:
    template <class... A>
    static auto Make(A... arguments) {
        if constexpr (std::is_trivially_copyable_v<T> && std::is_copy_constructible_v<T>)
            return T{std::move(arguments)...};
        else
            return std::make_shared<T>(std::move(arguments)...);
    }

    template <class... Trailing>
    Describe& Add(const char* name, Member::Kind kind, const Callable& callable,
                  Trailing... trailing) {
        Member& member = class_.Add(name, kind, callable);
        if constexpr (sizeof...(Trailing) > 0) {
            member.trailing = {BindOf<Trailing>::To(std::move(trailing))...};
        }
        return *this;
    }

    Class& class_;
};

}  // namespace engine

#pragma clang attribute pop
