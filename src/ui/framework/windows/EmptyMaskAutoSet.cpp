#include "ui/framework/windows/EmptyMaskAutoSet.h"

#include "engine/base/Time.h"
#include "engine/scene/SceneObject.h"

namespace game {

void EmptyMaskAutoSet::Begin() {
    Owner().SetActive(true);
    isCounting_ = true;
}

void EmptyMaskAutoSet::OnFrame() {
    if (!isCounting_) return;
    seconds_ += engine::Time::Frame();
    if (seconds_ <= autoDeactiveTime) return;
    Owner().SetActive(false);
    seconds_ = 0;
    isCounting_ = false;
}

}  // namespace game
