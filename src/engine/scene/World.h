#pragma once

#include <string_view>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

namespace engine {

/// All scene objects, and the steps of the frame that call their hooks. Only the frame and tests
/// use it; everybody else works with the objects.
class World {
public:
    // The steps, in the order of a frame.
    static void RunStarts();
    static void RunFixedStep();
    static void RunFrame();
    static void RunLateFrame();
    static void RunDestructions();

    /// An object has become visible to a camera, or invisible.
    static void TellVisibility(SceneObject& object, bool isVisible);

    /// The process ends: `OnQuit` of every component, then everything is destroyed. What destroy
    /// hooks make meanwhile never awakens.
    static void Quit();
    static bool IsQuitting() { return isQuitting_; }
    /// Destroys all scene objects except those that are kept across scenes, and not the templates.
    static void Clear();

    /// Every component of that kind on active objects, or on inactive ones too, in the order of the
    /// objects' making.
    template <class T>
    static std::vector<Handle<T>> All(bool includeInactive = false) {
        std::vector<Handle<T>> found;
        for (SceneObject* object = first_; object != nullptr; object = object->next_) {
            if (object->template_ || !(object->activeInHierarchy_ || includeInactive)) continue;
            for (const auto& component : object->components_) {
                if (T* match = dynamic_cast<T*>(component.get())) found.emplace_back(match);
            }
        }
        return found;
    }

    /// Living scene objects, templates not counted.
    static int ObjectCount() { return count_; }

private:
    friend class Component;
    friend class SceneObject;

    /// The components that take part in one kind of frame hook, in the order of their adding.
    class HookList;
    static HookList& List(Hook hook);
    static void Join(Component& component);
    static void Leave(Component& component);

    static void Add(SceneObject& object);
    static void Remove(SceneObject& object);
    static void DestroyObject(SceneObject& object);
    static void DestroyComponent(Component& component);

    /// Calls a hook; what it throws is logged with the component that threw it.
    static void Call(Component& component, void (Component::*hook)());

    static inline SceneObject* first_ = nullptr;
    static inline SceneObject* last_ = nullptr;
    static inline int count_ = 0;
    static inline bool isQuitting_ = false;
    static inline std::uint64_t order_ = 0;
};

}  // namespace engine
