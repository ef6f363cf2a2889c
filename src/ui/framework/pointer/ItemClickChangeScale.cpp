#include "ui/framework/pointer/ItemClickChangeScale.h"

#include "engine/scene/SceneObject.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace game {

using engine::Handle;
using engine::Transform;
using engine::Vector3;

void ItemClickChangeScale::OnStarted() {
    for (std::size_t i = 0; i < GetTransform().ChildCount(); ++i) {
        GetTransform().Child(i)->SetLocalScale(Vector3(1));
    }
}

std::vector<Handle<Transform>> ItemClickChangeScale::Targets() const {
    std::vector<Handle<Transform>> targets;
    const auto add = [&](const auto& graphics) {
        for (const auto& graphic : graphics) targets.emplace_back(&graphic->GetTransform());
    };
    for (std::size_t i = 0; i < GetTransform().ChildCount(); ++i) {
        const engine::SceneObject& child = GetTransform().Child(i)->Owner();
        add(child.AllInChildren<engine::Label>());
        add(child.AllInChildren<engine::Image>());
    }
    return targets;
}

void ItemClickChangeScale::ScaleTargets(bool shrinks, bool recovers) {
    for (const Handle<Transform>& target : Targets()) {
        // It replaces the scale tween that still runs on the target.
        const auto tween = ScaleTo(*target, Vector3(shrinks ? MinScale : MaxScale),
                                   shrinks ? ToMinScaleTime : ToMaxScaleTime);
        if (!recovers) continue;
        tween->OnComplete(engine::Action::Closure(
            [target, seconds = RecoverTime] { ScaleTo(*target, Vector3(1), seconds); }));
    }
}

}  // namespace game
