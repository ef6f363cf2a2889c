#include "render/effects/EffectPlay.h"

#include "render/effects/EffectDetailInfo.h"

namespace game {

EffectPlay::EffectPlay(engine::SceneObject* effect) : effect_(effect) {
    const auto* detail = effect != nullptr ? effect->Get<EffectDetailInfo>() : nullptr;
    if (detail == nullptr) return;
    number_ = detail->play;
    if (number_ == 0) effect_ = nullptr;  // it has ended already
}

engine::SceneObject* EffectPlay::get() const {
    engine::SceneObject* effect = effect_.get();
    if (effect == nullptr || number_ == 0) return effect;
    const auto* detail = effect->Get<EffectDetailInfo>();
    return detail != nullptr && detail->play == number_ ? effect : nullptr;
}

}  // namespace game
