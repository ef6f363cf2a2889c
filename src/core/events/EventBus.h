#pragma once

#include <algorithm>
#include <cstddef>
#include <iterator>
#include <memory>
#include <mutex>
#include <set>
#include <string>
#include <tuple>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/base/Delegate.h"

namespace game {

/// What the immediate buses have in common: the observers of each event in the order of
/// registration. An observer is a handler of one type; a script function stands for all types, as a
/// script cannot say which payload it takes. Who registers gives a name, mostly that of its class,
/// and can hold each event once under it, whatever the type.
///
/// The lock is held while handlers run, so sends from several threads follow one another; a handler
/// may use its bus again. What it adds or removes counts from the next send on.
template <class... Handlers>
class EventBus {
public:
    /// An empty observer is ignored. Several handlers, of different types, are one observer.
    template <class... H>
    void RegistEvent(int enumEventName, const std::string& strClassName, const H&... observer) {
        const std::lock_guard lock(lock_);
        if (!(observer && ...) || !checks_[strClassName].insert(enumEventName).second) return;
        Observers list = *ObserversOf(enumEventName);
        // Those whose targets are gone drop out here, so a list never grows by the dead alone.
        std::erase_if(list, [](const Observer& known) {
            return std::apply([](const Handlers&... h) { return !(h || ...); }, *known);
        });
        auto added = std::make_shared<std::tuple<Handlers...>>();
        ((std::get<H>(*added) = observer), ...);
        list.push_back(std::move(added));
        observers_[enumEventName] = std::make_shared<const Observers>(std::move(list));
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
        Observers list = *ObserversOf(enumEventName);
        const auto last = std::find_if(list.rbegin(), list.rend(), [&](const Observer& known) {
            return ((std::get<H>(*known) == observer) && ...);
        });
        if (last == list.rend()) return;
        list.erase(std::next(last).base());
        observers_[enumEventName] = std::make_shared<const Observers>(std::move(list));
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
        observers_.clear();
        checks_.clear();
    }

    /// The observers of all events.
    int Count() const {
        const std::lock_guard lock(lock_);
        std::size_t count = 0;
        for (const auto& [event, observers] : observers_) count += observers->size();
        return static_cast<int>(count);
    }

protected:
    EventBus() = default;
    ~EventBus() = default;

    bool HasObservers(int enumEventName) const {
        const std::lock_guard lock(lock_);
        return !ObserversOf(enumEventName)->empty();
    }

    /// Calls the handlers of that type. What one of them throws ends the run and reaches the
    /// caller.
    template <class H, class... A>
    void Run(int enumEventName, const A&... payload) const {
        const std::lock_guard lock(lock_);
        const std::shared_ptr<const Observers> running = ObserversOf(enumEventName);
        for (const Observer& observer : *running) std::get<H> (*observer)(payload...);
    }

private:
    using Observer = std::shared_ptr<const std::tuple<Handlers...>>;  // most have one handler
    using Observers = std::vector<Observer>;

    const std::shared_ptr<const Observers>& ObserversOf(int enumEventName) const {
        static const auto& none =
            *new std::shared_ptr<const Observers>(std::make_shared<const Observers>());
        const auto found = observers_.find(enumEventName);
        return found != observers_.end() ? found->second : none;
    }

    mutable std::recursive_mutex lock_;
    // A change makes a new list, as the old one may be running.
    std::unordered_map<int, std::shared_ptr<const Observers>> observers_;
    std::unordered_map<std::string, std::set<int>> checks_;  // the events of each name
};

}  // namespace game
