#pragma once

#include <cstddef>
#include <mutex>
#include <set>
#include <string>
#include <tuple>
#include <unordered_map>
#include <vector>

#include "engine/base/Delegate.h"

namespace game {

namespace detail {

template <class Handler>
struct ListOf;
template <class Signature>
struct ListOf<engine::Delegate<Signature>> {
    using Type = engine::Multicast<Signature>;
};

}  // namespace detail

/// What the immediate buses have in common: the handlers of each event in the order of
/// registration, one table for each type of handler. Who registers gives a name, mostly that of its
/// class, and can hold each event once under it, whatever the type.
///
/// The lock is held while handlers run, so sends from several threads follow one another; a handler
/// may use its bus again. What it adds or removes counts from the next send on.
template <class... Handlers>
class EventBus {
public:
    /// An empty observer is ignored. Several, of different types, count as one registration.
    template <class... H>
    void RegistEvent(int enumEventName, const std::string& strClassName, const H&... observer) {
        const std::lock_guard lock(lock_);
        if (!(observer && ...) || !checks_[strClassName].insert(enumEventName).second) return;
        (std::get<Table<H>>(observers_)[enumEventName].Add(observer), ...);
    }
    template <class... H>
    void RegistEvent(const std::vector<int>& enumEvents, const std::string& strClassName,
                     const H&... observer) {
        for (const int event : enumEvents) RegistEvent(event, strClassName, observer...);
    }

    template <class... H>
    void RemoveEvent(int enumEventName, const std::string& strClassName, const H&... observer) {
        const std::lock_guard lock(lock_);
        if (!(observer && ...) || !HasEvent(enumEventName, strClassName)) return;
        checks_[strClassName].erase(enumEventName);
        (std::get<Table<H>>(observers_)[enumEventName].Remove(observer), ...);
    }
    template <class... H>
    void RemoveEvent(const std::vector<int>& enumEvents, const std::string& strClassName,
                     const H&... observer) {
        for (const int event : enumEvents) RemoveEvent(event, strClassName, observer...);
    }

    /// Whether anything was ever registered under that name.
    bool HasClass(const std::string& strClassName) const {
        const std::lock_guard lock(lock_);
        return checks_.contains(strClassName);
    }
    bool HasEvent(int enumEventName, const std::string& strClassName) const {
        const std::lock_guard lock(lock_);
        const auto events = checks_.find(strClassName);
        return events != checks_.end() && events->second.contains(enumEventName);
    }

    void ClearAllEvent() {
        const std::lock_guard lock(lock_);
        observers_ = {};
        checks_.clear();
    }

    /// The observers of all events and types.
    int Count() const {
        const std::lock_guard lock(lock_);
        std::size_t count = 0;
        const auto add = [&](const auto& table) {
            for (const auto& [event, observers] : table) count += observers.Size();
        };
        std::apply([&](const auto&... tables) { (add(tables), ...); }, observers_);
        return static_cast<int>(count);
    }

protected:
    EventBus() = default;
    ~EventBus() = default;

    template <class H>
    bool HasObservers(int enumEventName) const {
        const std::lock_guard lock(lock_);
        const auto* observers = Find<H>(enumEventName);
        return observers != nullptr && !observers->Empty();
    }

    /// Calls the observers of that type. What one of them throws ends the run and reaches the
    /// caller.
    template <class H, class... A>
    void Run(int enumEventName, const A&... payload) const {
        const std::lock_guard lock(lock_);
        if (const auto* observers = Find<H>(enumEventName)) (*observers)(payload...);
    }

private:
    template <class H>
    using Table = std::unordered_map<int, typename detail::ListOf<H>::Type>;

    template <class H>
    const typename detail::ListOf<H>::Type* Find(int enumEventName) const {
        const auto& table = std::get<Table<H>>(observers_);
        const auto found = table.find(enumEventName);
        return found != table.end() ? &found->second : nullptr;
    }

    mutable std::recursive_mutex lock_;
    std::tuple<Table<Handlers>...> observers_;
    std::unordered_map<std::string, std::set<int>> checks_;  // the events of each name
};

}  // namespace game
