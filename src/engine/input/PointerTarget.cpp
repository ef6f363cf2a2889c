#include "engine/input/PointerTarget.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"

namespace engine {

namespace {

std::vector<PointerTarget*>& Active() {
    static auto& active = *new std::vector<PointerTarget*>;
    return active;
}

}  // namespace

void PointerTarget::OnEnabled() {
    place_ = Active().size();
    Active().push_back(this);
}

void PointerTarget::OnDisabled() {
    Active()[place_] = Active().back();
    Active()[place_]->place_ = place_;
    Active().pop_back();
}

bool PointerTarget::IsBefore(const PointerTarget& other) const {
    if (Order() != other.Order()) return Order() > other.Order();
    if (Distance() != other.Distance()) return Distance() < other.Distance();
    return GetTransform().IsAfter(other.GetTransform());
}

PointerTarget* PointerTarget::At(Vector2 point) {
    PointerTarget* first = nullptr;
    for (PointerTarget* target : Active()) {
        if (target->Contains(point) && (first == nullptr || target->IsBefore(*first))) {
            first = target;
        }
    }
    return first;
}

std::vector<Handle<PointerTarget>> PointerTarget::AllAt(Vector2 point) {
    std::vector<PointerTarget*> hit;
    std::copy_if(Active().begin(), Active().end(), std::back_inserter(hit),
                 [&](const PointerTarget* target) { return target->Contains(point); });
    std::sort(hit.begin(), hit.end(),
              [](const PointerTarget* a, const PointerTarget* b) { return a->IsBefore(*b); });
    return {hit.begin(), hit.end()};
}

}  // namespace engine
