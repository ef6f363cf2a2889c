#include "session/WaitPanelUI.h"

#include <stdexcept>

#include "engine/scene/SceneObject.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Canvas.h"
#include "session/WaitClock.h"

namespace game {

void WaitPanelUI::OnUpdate() {
    constexpr float kDegrees = -3;  // per frame
    GetTransform().Child(0)->Rotate({0, 0, 1}, kDegrees);
}

void WaitPanelUI::OnShow(const engine::Args& param) {
    BaseUI::OnShow(param);
    const auto seconds =
        param && !param->empty() ? engine::ParseFloat(param->front().Text()) : std::nullopt;
    if (!seconds) throw std::invalid_argument("the wait window needs a number of seconds");
    if (!fade_) {
        auto* group = GetTransform().Child(0)->Owner().Get<engine::CanvasGroup>();
        fade_ = engine::TweenTo(engine::PropertyOf<&engine::CanvasGroup::alpha>(group), 0.5f, 1);
        fade_->SetLoops(-1, engine::LoopKind::Yoyo);
    }
    WaitClock::Start(*seconds);
}

void WaitPanelUI::OnHide() {
    BaseUI::OnHide();
    WaitClock::Stop();
    if (fade_) fade_->Kill();
    fade_.reset();
    engine::Transform& ring = *GetTransform().Child(0);
    ring.Owner().Get<engine::CanvasGroup>()->alpha = 1;
    ring.SetLocalRotation(engine::kNoRotation);
}

}  // namespace game
