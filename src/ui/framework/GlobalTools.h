#pragma once

#include <string_view>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace game {

/// Returns the component of the descendant at that path; empty when either is missing.
template <class T>
engine::Handle<T> ComponentAt(const engine::Transform& root, std::string_view path) {
    const engine::Transform* found = root.FindChild(path);
    return found != nullptr ? found->Owner().Get<T>() : nullptr;
}

/// Lets a widget fill its parent, as far as its anchors reach.
void FillParent(engine::SceneObject& widget);

/// Collects components from the descendants of an object, inactive ones too, each object after its
/// own descendants. The object itself is never included.
class GlobalTools {
public:
    template <class T>
    static std::vector<engine::Handle<T>> Ex_GetComponentsInChildren(const engine::SceneObject& tra,
                                                                     bool /*con_self*/) {
        std::vector<engine::Handle<T>> found;
        GetAllCompRec(tra.GetTransform(), found);
        return found;
    }

    template <class T>
    static void GetAllCompRec(const engine::Transform& par,
                              std::vector<engine::Handle<T>>& itemList) {
        for (std::size_t i = 0; i < par.ChildCount(); ++i) {
            GetAllCompRec(*par.Child(i), itemList);
            if (T* component = par.Child(i)->Owner().Get<T>()) itemList.emplace_back(component);
        }
    }
};

}  // namespace game
