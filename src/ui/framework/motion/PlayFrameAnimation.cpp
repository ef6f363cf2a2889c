/*
 * Derives the picture to show from real time instead of counting frames, so a slow client skips
 * pictures and keeps the pace. InitAnim sets up the run and shows a first picture; OnFrame then
 * computes a tick from time and speed, and Show calls Play only when the index changes.
 */
#include "ui/framework/motion/PlayFrameAnimation.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "core/util/MathManager.h"
#include "engine/base/Time.h"
#include "ui/framework/windows/SpriteManager.h"

namespace game {

PlayFrameAnimation& PlayFrameAnimation::Get(engine::SceneObject& go) {
    return go.GetOrAdd<PlayFrameAnimation>();
}

float PlayFrameAnimation::GetEngineTime() {
    const float seconds = engine::Time::Real();
    return seconds != 0 ? seconds : 0.000001f;
}

void PlayFrameAnimation::InitAnim(int id, int maxIdx, float speed, PLAYMODE mode) {
    Owner().SetActive(true);
    id_ = id;
    frameCount_ = maxIdx;
    speed_ = speed;
    PlayMode = mode;
    canChange_ = true;
    shown_ = -1;
    constexpr int kMaxSearched = 1000;  // the count comes from scripts
    for (int i = 0; i < std::min(maxIdx, kMaxSearched); ++i) {
        const int index = mode == PLAYMODE::INVERSE ? maxIdx - 1 - i : i;
        // GetSprite falls back to the image's present sprite, so an index is passed over only when
        // that is null too.
        if (GetSprite(id, index, maxIdx) == nullptr) continue;
        lastTick_ = index;
        Show(index);
        Image().SetEnabled(true);
        return;
    }
    id_ = 0;
    Image().SetEnabled(false);
    DestroyNow(this);  // the next request creates a new one
}

engine::Sprite* PlayFrameAnimation::GetSprite(int id, int curIdx, int maxIdx) const {
    engine::Sprite* sprite = nullptr;
    if (curIdx >= 0 && curIdx < maxIdx) {
        sprite = SpriteManager::Instance().GetSprite(fmt::format("xulie_{}_{}", id, curIdx));
    }
    return sprite != nullptr ? sprite : Image().GetSprite();
}

engine::Transform& PlayFrameAnimation::Play(int id, int curIdx, int maxIdx) {
    Image().SetSprite(GetSprite(id, curIdx, maxIdx));
    // Another id leaves -1, so the next Show draws this animation's own frame again.
    shown_ = id == id_ ? curIdx : -1;
    return GetTransform();
}

void PlayFrameAnimation::OnFrame() {
    const int tick = engine::ToInt(GetEngineTime() * speed_);
    // A nonzero id_ implies at least one frame, so the remainders below never divide by zero.
    if (id_ == 0 || tick <= 0) return;
    if (PlayMode == PLAYMODE::DEFAULT) {
        Show(tick % frameCount_);
    } else if (PlayMode == PLAYMODE::INVERSE) {
        // With 10 frames, tick 23 shows 6 here and 3 when playing forwards.
        Show(frameCount_ - 1 - tick % frameCount_);
    } else if (!canChange_) {
        // The frame after a pick only lifts the lock; a tick that changes meanwhile is noticed one
        // frame later.
        canChange_ = true;
    } else if (std::exchange(lastTick_, tick) != tick) {
        Show(MathManager::Random(0, frameCount_ - 1));
        canChange_ = false;
    }
}

void PlayFrameAnimation::Show(int index) {
    if (index != shown_) Play(id_, index, frameCount_);
}

}  // namespace game
