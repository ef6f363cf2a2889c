#pragma once

#include <cstddef>
#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/Object.h"

namespace engine {

template <class Signature>
class Delegate;

namespace detail {

// The class that declares a method: `&Derived::Inherited` still names the base.
template <class M>
struct MethodOf;
template <class R, class C, class... A>
struct MethodOf<R (C::*)(A...)> {
    using Class = C;
};
template <class R, class C, class... A>
struct MethodOf<R (C::*)(A...) const> {
    using Class = const C;
};

}  // namespace detail

/// A callback that can be compared: two delegates are equal when they call the same method on the
/// same target, so that a fresh one removes what another one added. The target is
///   - an engine object, held by handle: once it is gone the delegate is empty and does nothing;
///   - a singleton or other object that outlives every call, held by pointer;
///   - a script function or a closure, held by a shared pointer that is also its identity.
template <class R, class... A>
class Delegate<R(A...)> {
public:
    /// Calls with the target: the object, the singleton, what the shared pointer holds, or null.
    using Invoke = R (*)(void* target, A...);

    Delegate() = default;
    Delegate(std::nullptr_t) {}

    /// `Action::To<&Timer::Tick>(timer)`. A target that is no engine object must live as long as
    /// the process.
    template <auto Method, class T>
    static Delegate To(T* target) {
        // Named by the class that declares the method, so `&Derived::Inherited` equals
        // `&Base::...`.
        using Declared = typename detail::MethodOf<decltype(Method)>::Class;
        Delegate delegate;
        if (target == nullptr) return delegate;
        if constexpr (std::is_base_of_v<Object, Declared>) {
            delegate.object_ = target;
            delegate.isObject_ = true;
            delegate.invoke_ = &OnObject<Method, Declared>;
        } else {
            static_assert(!std::is_base_of_v<Object, T>,
                          "the method's class must be an Object too");
            // Shares no ownership: only the address is kept.
            delegate.held_ = std::shared_ptr<const void>(std::shared_ptr<const void>(),
                                                         static_cast<Declared*>(target));
            delegate.invoke_ = &OnPlain<Method, Declared>;
        }
        return delegate;
    }

    /// A static or free function.
    template <auto Function>
    static Delegate To() {
        Delegate delegate;
        delegate.invoke_ = [](void*, A... args) -> R { return Function(std::forward<A>(args)...); };
        return delegate;
    }

    /// A closure. It equals only copies of this delegate, so keep one to remove it again.
    template <class F>
    static Delegate Closure(F function) {
        return Held(std::make_shared<F>(std::move(function)), [](void* held, A... args) -> R {
            return (*static_cast<F*>(held))(std::forward<A>(args)...);
        });
    }

    /// A callable behind a shared pointer, which is its identity. Script functions come this way.
    template <class T>
    static Delegate Held(std::shared_ptr<T> callable, Invoke invoke) {
        Delegate delegate;
        if (!callable) return delegate;
        delegate.held_ = std::move(callable);
        delegate.invoke_ = invoke;
        return delegate;
    }

    /// Does nothing when empty, and when its target is gone.
    R operator()(A... args) const {
        const std::shared_ptr<const void> held =
            held_;  // the callback may put another in its place
        void* target = const_cast<void*>(held.get());
        if (isObject_) target = object_.get();
        if (invoke_ == nullptr || (isObject_ && target == nullptr)) return R();
        return invoke_(target, std::forward<A>(args)...);
    }

    explicit operator bool() const { return invoke_ != nullptr && (!isObject_ || object_); }

    /// Whether it had a target that is gone now, and so will never do anything again.
    bool Expired() const { return isObject_ && !object_; }

    friend bool operator==(const Delegate& a, const Delegate& b) {
        if (!a || !b) return !a && !b;
        return a.invoke_ == b.invoke_ && a.held_ == b.held_ && a.object_.id() == b.object_.id();
    }

private:
    template <auto Method, class Declared>
    static R OnObject(void* target, A... args) {
        return (static_cast<Declared*>(static_cast<Object*>(target))->*Method)(
            std::forward<A>(args)...);
    }
    template <auto Method, class Declared>
    static R OnPlain(void* target, A... args) {
        return (static_cast<Declared*>(target)->*Method)(std::forward<A>(args)...);
    }

    Invoke invoke_ = nullptr;
    std::shared_ptr<const void> held_;
    Handle<Object> object_;
    bool isObject_ = false;
};

using Action = Delegate<void()>;

/// An ordered list of callbacks that may change while it runs: a run calls the list as it stood at
/// its start. The same callback may stand in it more than once.
template <class Signature>
class Multicast;

template <class... A>
class Multicast<void(A...)> {
public:
    using Callback = Delegate<void(A...)>;

    /// Empty callbacks are ignored.
    void Add(Callback callback) {
        if (!callback) return;
        Own();
        // Callbacks whose targets are gone drop out here, so a list never grows by the dead alone.
        std::erase(*list_, nullptr);
        list_->push_back(std::move(callback));
    }

    /// Drops the last entry that equals `callback`. False when there is none.
    bool Remove(const Callback& callback) {
        if (!callback || !list_) return false;
        for (std::size_t i = list_->size(); i-- > 0;) {
            if ((*list_)[i] != callback) continue;
            Own();
            list_->erase(list_->begin() + static_cast<std::ptrdiff_t>(i));
            return true;
        }
        return false;
    }

    void Clear() { list_.reset(); }

    /// An exception ends the run and reaches the caller.
    void operator()(A... args) const {
        if (!list_) return;
        const std::shared_ptr<const std::vector<Callback>> running = list_;
        for (const Callback& callback : *running) callback(args...);
    }

    /// Counts entries whose target is gone until the next `Add`.
    std::size_t Size() const { return list_ ? list_->size() : 0; }
    bool Empty() const { return Size() == 0; }

private:
    // Somebody else holds the list only while it runs; then the change goes into a copy.
    void Own() {
        if (!list_) {
            list_ = std::make_shared<std::vector<Callback>>();
        } else if (list_.use_count() > 1) {
            list_ = std::make_shared<std::vector<Callback>>(*list_);
        }
    }

    std::shared_ptr<std::vector<Callback>> list_;
};

}  // namespace engine
