#include "ui/framework/motion/PlayFrameAnimation.h"

#include <fmt/format.h>

#include <algorithm>

#include "core/util/MathManager.h"
#include "engine/base/Time.h"
#include "ui/framework/windows/SpriteManager.h"

namespace game {

PlayFrameAnimation& PlayFrameAnimation::Get(engine::SceneObject& go) {
    return go.GetOrAdd<PlayFrameAnimation>();
}

void PlayFrameAnimation::InitAnim(int id, int maxIdx, float speed, PLAYMODE mode) {
    Owner().SetActive(true);
    image_ = Owner().Get<engine::Image>();
    speed_ = id != 0 ? speed : 0;
    mode_ = mode;
    canChange_ = true;
    frames_.clear();
    for (int i = 0; i < maxIdx; ++i) {
        frames_.emplace_back(
            SpriteManager::Instance().GetSprite(fmt::format("xulie_{}_{}", id, i)));
    }
    if (mode == PLAYMODE::INVERSE) std::ranges::reverse(frames_);
    // An image that shows something already needs no sprite for its first frame.
    const bool isShowing = image_ && image_->GetSprite() != nullptr;
    const auto first = std::ranges::find_if(
        frames_, [isShowing](const auto& frame) { return frame || isShowing; });
    if (first == frames_.end()) {
        if (image_) image_->SetEnabled(false);
        Destroy(this);
        return;
    }
    lastTick_ = static_cast<int>(first - frames_.begin());
    Show(lastTick_);
    image_->SetEnabled(true);
}

void PlayFrameAnimation::OnFrame() {
    const int tick = engine::ToInt(engine::Time::Real() * speed_);
    if (tick <= 0 || frames_.empty()) return;
    const auto count = static_cast<int>(frames_.size());
    if (mode_ != PLAYMODE::RANDOM) {
        Show(tick % count);
    } else if (!canChange_) {
        canChange_ = true;
    } else if (tick != lastTick_) {
        Show(MathManager::Random(0, count - 1));
        lastTick_ = tick;
        canChange_ = false;
    }
}

void PlayFrameAnimation::Show(int index) {
    engine::Sprite* sprite = frames_[static_cast<std::size_t>(index)].get();
    if (sprite != nullptr && image_) image_->SetSprite(sprite);
}

}  // namespace game
