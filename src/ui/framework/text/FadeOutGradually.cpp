#include "ui/framework/text/FadeOutGradually.h"

#include "engine/base/Time.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/RawImage.h"

namespace game {

using engine::Graphic;

FadeOutGradually& FadeOutGradually::Get(engine::SceneObject& go) {
    return go.GetOrAdd<FadeOutGradually>();
}

void FadeOutGradually::Init() {
    // What stands on the object itself is recorded twice, so it fades twice as fast as the rest.
    if (auto* own = Owner().Get<Graphic>()) elements_.emplace_back(own);
    for (const auto& text : Owner().AllInChildren<engine::Label>()) {
        elements_.emplace_back(text.get());
    }
    for (const auto& image : Owner().AllInChildren<engine::Image>()) {
        elements_.emplace_back(image.get());
    }
    if (bAtOncePlay) Play(eGraduallyState::Show);
}

void FadeOutGradually::Play(eGraduallyState state) {
    eState = lastMove_ = state;
    for (const ColorRecorderData& element : elements_) {
        if (!element.graphic) continue;
        engine::Color color = element.color;
        if (state != eGraduallyState::Show) color.a = 0;
        element.graphic->SetColor(color);
    }
}

void FadeOutGradually::Play(float speed, int percent, eGraduallyState /*state*/, float showSeconds,
                            float hideSeconds) {
    fSpeed = speed;
    perpercent = percent;
    pauseShowTime = showSeconds;
    pauseHideTime = hideSeconds;
    Play(eGraduallyState::Show);
}

void FadeOutGradually::OnEnabled() {
    for (const ColorRecorderData& element : elements_) {
        if (element.graphic) element.graphic->SetColor(element.color);
    }
}

void FadeOutGradually::OnFrame() {
    if (eState == eGraduallyState::Stop) return;
    if (eState != eGraduallyState::Pause) {
        Step();
        return;
    }
    const bool isShown = lastMove_ == eGraduallyState::Show;
    if (paused_ > (isShown ? pauseShowTime : pauseHideTime)) {
        eState = lastMove_ = isShown ? eGraduallyState::Hide : eGraduallyState::Show;
        paused_ = 0;
    } else {
        paused_ += engine::Time::Frame();
    }
}

void FadeOutGradually::Step() {
    const bool isHiding = eState == eGraduallyState::Hide;
    const float step = engine::Time::Frame() * (isHiding ? -fSpeed : fSpeed);
    for (const ColorRecorderData& element : elements_) {
        if (!element.graphic) continue;
        engine::Color color = element.graphic->Color();
        color.a += step;
        element.graphic->SetColor(color);
        const bool isDone =
            isHiding ? color.a <= static_cast<float>(perpercent) / 100 : color.a >= 1;
        if (isDone) eState = eGraduallyState::Pause;
    }
}

}  // namespace game
