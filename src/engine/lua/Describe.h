#pragma once

#include <cstddef>
#include <span>
#include <string>
#include <tuple>
#include <type_traits>
#include <utility>

#include "engine/base/Class.h"
#include "engine/lua/LuaStack.h"
#include "engine/scene/Component.h"

namespace engine {

namespace detail {

/// Result, arguments and, of a method, the class of a callable.
template <class F>
struct Signature;
template <class R, class... A>
struct Signature<R (*)(A...)> {
    using Result = R;
    using Arguments = std::tuple<A...>;
    static constexpr bool kIsMethod = false;
};
template <class R, class C, class... A>
struct Signature<R (C::*)(A...)> : Signature<R (*)(A...)> {
    static constexpr bool kIsMethod = true;
};
template <class R, class C, class... A>
struct Signature<R (C::*)(A...) const> : Signature<R (C::*)(A...)> {};

template <class T>
T* FromSelf(void* self) {
    if constexpr (std::is_base_of_v<Object, T>)
        return static_cast<T*>(static_cast<Object*>(self));
    else
        return static_cast<T*>(self);
}

/// The receiver of a method call from a script; a script error when it is missing or gone.
template <class T>
T& Receiver(lua_State* state) {
    T* self = Bind<T*>::Get(state, 1);
    if (self == nullptr) luaL_error(state, "%s: the object is gone", Class::Of<T>().Name().c_str());
    return *self;
}

template <class T>
std::string TypeName() {
    using Plain = std::remove_cvref_t<std::remove_pointer_t<std::remove_cvref_t<T>>>;
    if constexpr (std::is_same_v<Plain, bool>)
        return "boolean";
    else if constexpr (std::is_integral_v<Plain>)
        return "integer";
    else if constexpr (std::is_floating_point_v<Plain>)
        return "number";
    else if constexpr (std::is_convertible_v<Plain, std::string_view>)
        return "string";
    else
        return Class::Of<Plain>().Name();
}

/// A callable described by its address. A free function described as a method takes its receiver as
/// its first argument.
template <class T, auto F>
struct Thunk {
    using Info = Signature<decltype(F)>;
    using Arguments = typename Info::Arguments;
    using Result = typename Info::Result;
    static constexpr std::size_t kCount = std::tuple_size_v<Arguments>;
    using Indexes = std::make_index_sequence<kCount>;
    template <std::size_t I>
    using Argument = std::tuple_element_t<I, Arguments>;

    static int Call(lua_State* state) { return Call(state, Indexes()); }

    static Value Invoke(void* self, std::span<const Value> arguments) {
        return Invoke(self, arguments, Indexes());
    }
    /// As a method that is a free function: the receiver is the first argument.
    static Value InvokeExtension(void* self, std::span<const Value> arguments) {
        return InvokeExtension(self, arguments, std::make_index_sequence<kCount - 1>());
    }

    /// Whether the values from `first` on suit the arguments.
    static bool Fits(lua_State* state, int first) { return Fits(state, first, Indexes()); }

    static std::string Text() { return Text(Indexes()); }

private:
    template <class Body>
    static int PushResult(lua_State* state, const Body& body) {
        if constexpr (std::is_void_v<Result>) {
            body();
            return 0;
        } else {
            // References to engine objects and services cross as pointers, all else by value.
            if constexpr (std::is_lvalue_reference_v<Result> &&
                          !std::is_const_v<std::remove_reference_t<Result>>) {
                Bind<std::remove_reference_t<Result>*>::Push(state, &body());
            } else {
                BindOf<Result>::Push(state, body());
            }
            return 1;
        }
    }

    template <class Body>
    static Value BoxResult(const Body& body) {
        if constexpr (std::is_void_v<Result>) {
            body();
            return {};
        } else if constexpr (std::is_lvalue_reference_v<Result> &&
                             !std::is_const_v<std::remove_reference_t<Result>>) {
            return Bind<std::remove_reference_t<Result>*>::To(&body());
        } else {
            return BindOf<Result>::To(body());
        }
    }

    /// An argument as the callable wants it; `T&` of an object or service comes as a pointer.
    template <std::size_t I>
    static decltype(auto) Read(lua_State* state, int index) {
        using A = Argument<I>;
        if constexpr (std::is_lvalue_reference_v<A> &&
                      !std::is_const_v<std::remove_reference_t<A>>) {
            auto* target = Bind<std::remove_reference_t<A>*>::Get(state, index);
            if (target == nullptr) RaiseBadArgument(state, index, TypeName<A>());
            return *target;
        } else {
            return BindOf<A>::Get(state, index);
        }
    }
    template <std::size_t I>
    static decltype(auto) Unbox(const Value& value) {
        using A = Argument<I>;
        if constexpr (std::is_lvalue_reference_v<A> &&
                      !std::is_const_v<std::remove_reference_t<A>>) {
            auto* target = Bind<std::remove_reference_t<A>*>::From(value);
            if (target == nullptr) throw MissingObject();
            return *target;
        } else {
            return BindOf<A>::From(value);
        }
    }

    template <std::size_t... I>
    static int Call(lua_State* state, std::index_sequence<I...>) {
        return Guarded(state, [state] {
            return PushResult(state, [&]() -> Result {
                if constexpr (Info::kIsMethod) {
                    return (Receiver<T>(state).*F)(Read<I>(state, static_cast<int>(I) + 2)...);
                } else {
                    return F(Read<I>(state, static_cast<int>(I) + 1)...);
                }
            });
        });
    }

    template <std::size_t... I>
    static Value Invoke(void* self, std::span<const Value> arguments, std::index_sequence<I...>) {
        return BoxResult([&]() -> Result {
            if constexpr (Info::kIsMethod) {
                return (FromSelf<T>(self)->*F)(Unbox<I>(arguments[I])...);
            } else {
                return F(Unbox<I>(arguments[I])...);
            }
        });
    }

    template <std::size_t... I>
    static Value InvokeExtension(void* self, std::span<const Value> arguments,
                                 std::index_sequence<I...>) {
        return BoxResult([&]() -> Result {
            if constexpr (std::is_reference_v<Argument<0>>) {
                return F(*FromSelf<T>(self), Unbox<I + 1>(arguments[I])...);
            } else {
                return F(FromSelf<T>(self), Unbox<I + 1>(arguments[I])...);
            }
        });
    }

    template <std::size_t... I>
    static bool Fits(lua_State* state, int first, std::index_sequence<I...>) {
        return (BindOf<Argument<I>>::Fits(state, first + static_cast<int>(I)) && ...);
    }

    template <std::size_t... I>
    static std::string Text(std::index_sequence<I...>) {
        std::string text = "(";
        ((text += (I == 0 ? "" : ", ") + TypeName<Argument<I>>()), ...);
        text += ")";
        if constexpr (!std::is_void_v<Result>) text += " -> " + TypeName<Result>();
        return text;
    }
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
    for (T& value : values) Rebind(value, remap);
}

/// A value of a class: a data member, or a reader with an optional writer.
template <class T, auto Get, auto Set>
struct Accessor {
    static constexpr bool kIsData = std::is_member_object_pointer_v<decltype(Get)>;
    static constexpr bool kIsWritable = kIsData || !std::is_null_pointer_v<decltype(Set)>;

    static decltype(auto) Read(T& self) {
        if constexpr (kIsData)
            return (self.*Get);
        else
            return (self.*Get)();
    }
    using Type = std::remove_cvref_t<decltype(Read(std::declval<T&>()))>;

    static void Write(T& self, Type value) {
        if constexpr (kIsData)
            self.*Get = std::move(value);
        else
            (self.*Set)(std::move(value));
    }

    static int CallGet(lua_State* state) {
        return Guarded(state, [state] {
            T& self = Receiver<T>(state);
            if constexpr (std::is_lvalue_reference_v<decltype(Read(self))> &&
                          std::is_base_of_v<Object, Type>) {
                Bind<Type*>::Push(state, &Read(self));
            } else {
                Bind<Type>::Push(state, Read(self));
            }
            return 1;
        });
    }
    static int CallSet(lua_State* state) {
        return Guarded(state, [state] {
            Write(Receiver<T>(state), Bind<Type>::Get(state, 2));
            return 0;
        });
    }
    static Value Invoke(void* self, std::span<const Value>) {
        T& receiver = *FromSelf<T>(self);
        if constexpr (std::is_base_of_v<Object, Type>)
            return &Read(receiver);
        else
            return Bind<Type>::To(Read(receiver));
    }
    static void Assign(void* self, const Value& value) {
        Write(*FromSelf<T>(self), Bind<Type>::From(value));
    }
    static void Copy(void* to, const void* from, const Remap& remap) {
        Type value = Read(*FromSelf<T>(const_cast<void*>(from)));
        Rebind(value, remap);
        Write(*FromSelf<T>(to), std::move(value));
    }
    static std::string Text() { return ": " + TypeName<Type>(); }
};

/// A value that belongs to the class itself: a static variable, or functions that read and write
/// it.
template <auto Get, auto Set>
struct StaticAccessor {
    static decltype(auto) Read() {
        if constexpr (std::is_function_v<std::remove_pointer_t<decltype(Get)>>)
            return Get();
        else
            return (*Get);
    }
    using Type = std::remove_cvref_t<decltype(Read())>;

    static int CallGet(lua_State* state) {
        return Guarded(state, [state] {
            using Given = decltype(Read());
            if constexpr (std::is_lvalue_reference_v<Given> && std::is_class_v<Type> &&
                          !std::is_copy_constructible_v<Type>) {
                Bind<Type*>::Push(state, &Read());  // `Instance` of a singleton
            } else {
                Bind<Type>::Push(state, Read());
            }
            return 1;
        });
    }
    static int CallSet(lua_State* state) {
        return Guarded(state, [state] {
            if constexpr (!std::is_null_pointer_v<decltype(Set)>) {
                Set(Bind<Type>::Get(state, 1));
            } else if constexpr (!std::is_function_v<std::remove_pointer_t<decltype(Get)>>) {
                *Get = Bind<Type>::Get(state, 1);
            }
            return 0;
        });
    }
    static std::string Text() { return ": " + TypeName<Type>(); }
};

}  // namespace detail

/// Describes a class for templates, calls by name and scripts, one line per member:
///
///     engine::Describe<LuaComponent>("LuaComponent")
///         .Field<&LuaComponent::filePath>("filePath")
///         .Method<&LuaComponent::Initilize>("Initilize");
///
/// Lines with one name are overloads, chosen by the kinds of the arguments. A higher floor may
/// describe further members of a class. Inherited members need no line; name the base with
/// `Extends` unless it is `Component` or `Object`.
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
        Member& member = AddProperty<Get, Set>(name);
        member.authored = true;
        member.copy = &detail::Accessor<T, Get, Set>::Copy;
        return *this;
    }

    /// A value that scripts read, and write where it has a writer; never part of a template.
    template <auto Get, auto Set = nullptr>
    Describe& Property(const char* name) {
        AddProperty<Get, Set>(name);
        return *this;
    }

    /// A method; or a free function whose first argument is the receiver, which is how a higher
    /// floor adds operations. Trailing values stand in for arguments that a script leaves out.
    template <auto F, class... Trailing>
    Describe& Method(const char* name, Trailing... trailing) {
        using Thunk = detail::Thunk<T, F>;
        Member member = Callable<Thunk>(name, Member::Kind::Method, std::move(trailing)...);
        if constexpr (!Thunk::Info::kIsMethod) {
            --member.parameters;
            member.invoke = &Thunk::InvokeExtension;
            member.fits = [](lua_State* state, int first) { return Thunk::Fits(state, first - 1); };
        }
        class_.Add(std::move(member));
        return *this;
    }

    template <auto F, class... Trailing>
    Describe& Static(const char* name, Trailing... trailing) {
        class_.Add(
            Callable<detail::Thunk<T, F>>(name, Member::Kind::Static, std::move(trailing)...));
        return *this;
    }

    /// `&Debuger::OnOff`, or `&Singleton<T>::Instance` and the like.
    template <auto Get, auto Set = nullptr>
    Describe& StaticProperty(const char* name) {
        using Accessor = detail::StaticAccessor<Get, Set>;
        Member member;
        member.name = name;
        member.kind = Member::Kind::StaticProperty;
        member.call = &Accessor::CallGet;
        if constexpr (!std::is_null_pointer_v<decltype(Set)> ||
                      !std::is_function_v<std::remove_pointer_t<decltype(Get)>>) {
            if constexpr (std::is_copy_assignable_v<typename Accessor::Type>) {
                member.assign = &Accessor::CallSet;
            }
        }
        member.signature = &Accessor::Text;
        class_.Add(std::move(member));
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
        using Thunk = detail::Thunk<T, &Make<A...>>;
        class_.Add(Callable<Thunk>("new", Member::Kind::Constructor));
        return *this;
    }

    Describe& Enumerator(const char* name, T value)
        requires std::is_enum_v<T>
    {
        class_.AddEnumerator(name, static_cast<std::int32_t>(value));
        return *this;
    }

private:
    template <class... A>
    static auto Make(A... arguments) {
        if constexpr (std::is_trivially_copyable_v<T>)
            return T{std::move(arguments)...};
        else
            return std::make_shared<T>(std::move(arguments)...);
    }

    template <class Thunk, class... Trailing>
    static Member Callable(const char* name, Member::Kind kind, Trailing... trailing) {
        Member member;
        member.name = name;
        member.kind = kind;
        member.parameters = static_cast<int>(Thunk::kCount);
        (member.trailing.push_back(BindOf<Trailing>::To(std::move(trailing))), ...);
        member.signature = &Thunk::Text;
        member.call = &Thunk::Call;
        member.fits = &Thunk::Fits;
        member.invoke = &Thunk::Invoke;
        return member;
    }

    template <auto Get, auto Set>
    Member& AddProperty(const char* name) {
        using Accessor = detail::Accessor<T, Get, Set>;
        Member member;
        member.name = name;
        member.kind = Member::Kind::Property;
        member.signature = &Accessor::Text;
        member.call = &Accessor::CallGet;
        member.invoke = &Accessor::Invoke;
        if constexpr (Accessor::kIsWritable) {
            member.assign = &Accessor::CallSet;
            member.set = &Accessor::Assign;
        }
        return class_.Add(std::move(member));
    }

    Class& class_;
};

}  // namespace engine
