#include "ui/framework/motion/BreatheScale.h"

#include "core/util/MathManager.h"
#include "engine/base/Time.h"

namespace game {

BreatheScale* BreatheScale::Get(engine::SceneObject* go) {
    return go != nullptr ? &go->GetOrAdd<BreatheScale>() : nullptr;
}

void BreatheScale::SetData(float smallest, float largest, float seconds) {
    min = smallest;
    max = largest;
    cycleTime = seconds;
    Show();
}

void BreatheScale::Show() {
    scale_ = 1;
    isGrowing_ = true;
    GetTransform().SetLocalScale(engine::Vector3(1));
}

void BreatheScale::OnFrame() {
    if (!(cycleTime > 0)) return;
    const float step = (max - min) * engine::Time::Frame() / cycleTime;
    scale_ += isGrowing_ ? step : -step;
    if (isGrowing_ ? scale_ >= max : scale_ <= min) isGrowing_ = !isGrowing_;
    scale_ = MathManager::RangeValue(min, scale_, max);
    GetTransform().SetLocalScale(engine::Vector3(scale_));
}

}  // namespace game
