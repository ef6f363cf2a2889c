#pragma once

#include <any>
#include <map>
#include <memory>
#include <type_traits>
#include <typeindex>
#include <utility>

#include "engine/scene/Component.h"

namespace game {

/// A registry of at most one object per type, for the few that are found by their type alone. Plain
/// objects belong to it and are made when somebody asks for them; components it only remembers.
class Instance {
public:
    /// A plain object may implement this to hear when the registry makes and drops it.
    class UserData {
    public:
        virtual ~UserData() = default;
        virtual void OnInitialize() = 0;
        virtual void OnUninitialize() = 0;
    };

    template <class T>
    using Reference = std::conditional_t<std::is_base_of_v<engine::Component, T>, engine::Handle<T>,
                                         std::shared_ptr<T>>;

    /// Registers an object under its own type, unless there is one.
    template <class T>
    static void Create(Reference<T> object) {
        if (object) Set<T>(std::move(object), false);
    }

    /// An object that is already there is replaced only with `bReWriter`.
    template <class T>
    static void Set(Reference<T> object, bool bReWriter) {
        if (!bReWriter && IsHave<T>()) return;
        Entry& entry = tables_[typeid(T)] = Entry();
        entry.isComponent = std::is_base_of_v<engine::Component, T>;
        if constexpr (std::is_base_of_v<UserData, T>) entry.userData = object.get();
        entry.object = std::move(object);
    }

    /// Null only for a component that is not registered or has gone.
    template <class T>
    static T* Get() {
        if constexpr (!std::is_base_of_v<engine::Component, T>) {
            if (!IsHave<T>()) {
                const auto made = std::make_shared<T>();
                Set<T>(made, true);
                if constexpr (std::is_base_of_v<UserData, T>) made->OnInitialize();
            }
        }
        const auto found = tables_.find(typeid(T));
        if (found == tables_.end()) return nullptr;
        return std::any_cast<Reference<T>&>(found->second.object).get();
    }

    template <class T>
    static bool IsHave() {
        return tables_.contains(typeid(T));
    }

    template <class T>
    static void Clean() {
        const auto dropped = tables_.extract(typeid(T));
        if (dropped && dropped.mapped().userData) dropped.mapped().userData->OnUninitialize();
    }

    /// Drops all plain objects; components stay.
    static void CleanLogic() {
        std::map<std::type_index, Entry> kept;
        std::map<std::type_index, Entry> dropped;
        for (auto& [type, entry] : std::exchange(tables_, {})) {
            (entry.isComponent ? kept : dropped).emplace(type, std::move(entry));
        }
        tables_ = std::move(kept);
        for (const auto& [type, entry] : dropped) {
            if (entry.userData != nullptr) entry.userData->OnUninitialize();
        }
    }

    /// Empties the registry without telling anyone.
    static void ClearAll() { tables_.clear(); }

private:
    struct Entry {
        std::any object;
        UserData* userData = nullptr;  // the object itself, when it wants to hear
        bool isComponent = false;
    };

    static inline std::map<std::type_index, Entry> tables_;
};

}  // namespace game
