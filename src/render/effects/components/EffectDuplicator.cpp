#include "render/effects/components/EffectDuplicator.h"

#include "engine/base/Time.h"

namespace game {

void EffectDuplicator::OnFrame() {
    // Only a child: a copy of this object would duplicate itself endlessly.
    if (!source || source->GetTransform().Parent() != &GetTransform()) return;
    for (; made_ < count && seconds_ >= interval * static_cast<float>(made_); ++made_) {
        engine::SceneObject& copy = engine::Instantiate(*source, &GetTransform());
        copy.GetTransform().SetLocalPosition(source->GetTransform().LocalPosition() +
                                             offset * static_cast<float>(made_));
        copy.SetActive(true);
    }
    seconds_ += engine::Time::Frame() * speed_;
}

}  // namespace game
