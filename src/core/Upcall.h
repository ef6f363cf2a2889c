#pragma once

#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace game {

/// What all upcalls share: a name, and a place in the list that `app` checks before the first
/// frame.
class UpcallBase {
public:
    UpcallBase(const UpcallBase&) = delete;
    UpcallBase& operator=(const UpcallBase&) = delete;

    /// The names of the upcalls that nobody has set.
    static std::vector<std::string_view> Unset() {
        std::vector<std::string_view> names;
        for (const UpcallBase* upcall = first_; upcall != nullptr; upcall = upcall->next_) {
            if (!upcall->IsSet()) names.push_back(upcall->name_);
        }
        return names;
    }

protected:
    explicit UpcallBase(std::string_view name) : name_(name), next_(std::exchange(first_, this)) {}
    ~UpcallBase() = default;

    virtual bool IsSet() const = 0;
    void RequireSet() const {
        if (!IsSet()) throw std::logic_error("The upcall " + std::string(name_) + " is not set");
    }

private:
    static inline UpcallBase* first_ = nullptr;
    std::string_view name_;
    UpcallBase* next_;
};

template <class Signature>
class Upcall;

/// A call to a higher layer. The lower layer declares it as a static member, and `app` sets it:
///
///     static inline Upcall<std::string(int id)> get{"LocalizedText::get"};
///     LocalizedText::get.Set(&LanguageMnager::Get);  // in app/Upcalls.cpp
///
/// It has no default. Calling one that is not set throws, and the client does not start with one.
template <class R, class... A>
class Upcall<R(A...)> final : public UpcallBase {
public:
    using Function = std::function<R(A...)>;

    explicit Upcall(std::string_view name) : UpcallBase(name) {}

    /// Returns the function that was set before.
    Function Set(Function function) { return std::exchange(function_, std::move(function)); }

    R operator()(A... args) const {
        RequireSet();
        return function_(std::forward<A>(args)...);
    }

private:
    bool IsSet() const override { return static_cast<bool>(function_); }

    Function function_;
};

}  // namespace game
