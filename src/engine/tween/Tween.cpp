/*
 * Keeps the running tweens and moves them by time. RunFrame steps each tween that plays and is not
 * part of a sequence, then takes out those that are over. A step uses up the delay and passes the
 * new time to MoveTo, which works out the pass and the eased position and lets the subclass apply
 * it. Rewinding, jumping and completing go through MoveTo too. Callbacks may steer, pause or end
 * tweens in the midst of this, so moves under way are kept on a stack and asked whether they may
 * go on.
 */
#include "engine/tween/Tween.h"

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <cstdint>
#include <limits>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Log.h"
#include "engine/base/Time.h"

namespace engine {

namespace {

/// What takes less has no passes that could be counted.
constexpr float kShortest = 1e-4f;

}  // namespace

/// All tweens that are not over, in the order of their making.
struct Tween::Runner {
    static std::vector<Pointer>& All() {
        static auto& all = *new std::vector<Pointer>;
        return all;
    }

    /// Those that are added meanwhile are left out. None leaves the list while somebody walks it.
    template <class F>
    static int Each(const F& visit) {
        int count = 0;
        // Walks by index, since a visitor may start tweens and so make the list reallocate.
        const std::size_t end = All().size();
        for (std::size_t i = 0; i < end && i < All().size(); ++i) {
            Tween& tween = *All()[i];
            if (tween.isActive_ && !tween.isPart_ && visit(tween)) ++count;
        }
        return count;
    }

    template <class F>
    static int EachOf(const Object* target, const F& act) {
        const std::uint64_t id = Handle<Object>(target).id();
        // Without this, a null target would match all tweens that have none.
        if (id == 0) return 0;
        return Each([&](Tween& tween) {
            if (tween.target_.id() != id) return false;
            act(tween);
            return true;
        });
    }
};

// A tween notes the frame of its making, and RunFrame leaves it alone in that frame, so it does
// not receive time that passed before it existed.
Tween::Tween(const Object* moved, float seconds, Ease defaultEase)
    : duration_(seconds > kShortest ? seconds : 0),
      moved_(moved),
      target_(moved),
      bornInFrame_(Time::FrameCount()),
      defaultEase_(defaultEase) {}

void Tween::Start(const Pointer& tween) { Runner::All().push_back(tween); }

Tween::Pointer Tween::SetEase(Ease ease) {
    ease_ = ease;
    return shared_from_this();
}

Tween::Pointer Tween::SetLoops(int count, LoopKind kind) {
    // Any negative count means without end, and 0 becomes one pass.
    loops_ = count < 0 ? -1 : std::max(count, 1);
    loopKind_ = kind;
    return shared_from_this();
}

Tween::Pointer Tween::SetDelay(float seconds) {
    // Both are set, so calling this on a running tween makes it wait anew.
    delay_ = delayLeft_ = std::max(seconds, 0.0f);
    return shared_from_this();
}

Tween::Pointer Tween::SetUnscaled(bool unscaled) {
    isUnscaled_ = unscaled;
    return shared_from_this();
}

// The target is what the calls for all tweens of an object look for. The tween also ends when the
// target is destroyed, even if what it moves is still there.
Tween::Pointer Tween::SetTarget(const Object* target) {
    target_ = target;
    return shared_from_this();
}

Tween::Pointer Tween::OnUpdate(Action action) {
    onUpdate_ = std::move(action);
    return shared_from_this();
}

Tween::Pointer Tween::OnComplete(Action action) {
    onComplete_ = std::move(action);
    return shared_from_this();
}

void Tween::Play() { isPlaying_ = true; }
void Tween::Pause() { isPlaying_ = false; }
void Tween::TogglePause() { isPlaying_ = !isPlaying_; }

void Tween::PlayForward() {
    isBackwards_ = false;
    Play();
}

void Tween::PlayBackwards() {
    isBackwards_ = true;
    Play();
}

void Tween::Flip() { isBackwards_ = !isBackwards_; }

void Tween::Restart(bool withDelay) {
    Rewind(withDelay);
    Play();
}

// Asked before each jump from outside. It also ends a tween whose object is gone, so nothing is
// written to it, and it refuses parts, which only their sequence may move.
bool Tween::CanMove() {
    if (isActive_ && !isPart_ && IsOrphan()) isActive_ = false;
    return isActive_ && !isPart_;
}

void Tween::Rewind(bool withDelay) {
    if (!CanMove()) return;
    // The negative time tells MoveTo to take the start even for a tween without duration. One that
    // has not begun has nothing to undo, and moving it would make it read its start value too
    // soon.
    if (hasBegun_) MoveTo(-1, false);
    delayLeft_ = withDelay ? delay_ : 0;
    isBackwards_ = false;
    Pause();
}

void Tween::SmoothRewind() {
    if (!CanMove()) return;
    // Folds the time into a single pass, so the way back is short. At 1.3 seconds of a 1 second
    // yoyo, the value stands at 0.7, and so does the time afterwards. Incremental loops have to go
    // back through all passes, because each one has added to the value.
    if (loopKind_ != LoopKind::Incremental && duration_ > 0) {
        elapsed_ -= static_cast<double>(duration_) * pass_;
        if (loopKind_ == LoopKind::Yoyo && pass_ % 2 == 1) elapsed_ = duration_ - elapsed_;
        pass_ = 0;
    }
    PlayBackwards();
}

void Tween::GoTo(float seconds, bool play) {
    if (!CanMove()) return;
    MoveTo(seconds, false);
    delayLeft_ = 0;
    isPlaying_ = play;
}

void Tween::Complete(bool withCallbacks) {
    // An endless tween has no end to go to.
    if (!CanMove() || loops_ < 0) return;
    Pause();  // so that no call on the way can: its end is what is asked for
    MoveTo(Total(), withCallbacks);
    if (HasLostObject()) isActive_ = false;
    // The flag only concerns what is told on the way; the completion is told in either case.
    if (isActive_) Finish();
}

void Tween::Kill(bool complete) {
    if (complete) Complete();
    // It only marks the tween. RunFrame takes it off the list later, so this may be called from a
    // callback.
    if (!isPart_) isActive_ = false;
}

// This and the functions below return how many tweens were addressed, including those on which the
// call had no effect.
int Tween::KillAll(const Object* target, bool complete) {
    return Runner::EachOf(target, [&](Tween& tween) { tween.Kill(complete); });
}
int Tween::CompleteAll(const Object* target, bool withCallbacks) {
    return Runner::EachOf(target, [&](Tween& tween) { tween.Complete(withCallbacks); });
}
int Tween::PauseAll(const Object* target) {
    return Runner::EachOf(target, [](Tween& tween) { tween.Pause(); });
}
int Tween::PlayAll(const Object* target) {
    return Runner::EachOf(target, [](Tween& tween) { tween.Play(); });
}
int Tween::TogglePauseAll(const Object* target) {
    return Runner::EachOf(target, [](Tween& tween) { tween.TogglePause(); });
}
int Tween::PlayForwardAll(const Object* target) {
    return Runner::EachOf(target, [](Tween& tween) { tween.PlayForward(); });
}
int Tween::PlayBackwardsAll(const Object* target) {
    return Runner::EachOf(target, [](Tween& tween) { tween.PlayBackwards(); });
}
int Tween::FlipAll(const Object* target) {
    return Runner::EachOf(target, [](Tween& tween) { tween.Flip(); });
}
int Tween::RestartAll(const Object* target, bool withDelay) {
    return Runner::EachOf(target, [&](Tween& tween) { tween.Restart(withDelay); });
}
int Tween::RewindAll(const Object* target, bool withDelay) {
    return Runner::EachOf(target, [&](Tween& tween) { tween.Rewind(withDelay); });
}
int Tween::SmoothRewindAll(const Object* target) {
    return Runner::EachOf(target, [](Tween& tween) { tween.SmoothRewind(); });
}
int Tween::GoToAll(const Object* target, float seconds, bool play) {
    return Runner::EachOf(target, [&](Tween& tween) { tween.GoTo(seconds, play); });
}

void Tween::RunFrame() {
    Runner::Each([](Tween& tween) {
        if (tween.IsOrphan()) {
            tween.isActive_ = false;
        } else if (tween.isPlaying_ && tween.bornInFrame_ != Time::FrameCount()) {
            // A failure ends this tween alone, and the others still get their step.
            try {
                tween.Step();
            } catch (const std::exception& e) {
                Log::Error(std::string("a tween has failed: ") + e.what());
                tween.isActive_ = false;
            }
        }
        return true;
    });
    // Kept alive in a list of their own until the main one is settled, because Release may add to
    // that one.
    std::vector<Pointer> over;
    std::erase_if(Runner::All(), [&](const Pointer& tween) {
        if (tween->isActive_) return false;
        over.push_back(tween);
        return true;
    });
    // What they held may make new ones when it goes.
    for (const Pointer& tween : over) tween->Release();
}

void Tween::DropAll() {
    // The list is emptied first, so whatever is started during a release lands in the new one.
    const std::vector<Pointer> all = std::exchange(Runner::All(), {});
    for (const Pointer& tween : all) {
        tween->isActive_ = false;
        tween->Release();
    }
}

// Of the tweens with one target, only the newest in a role stays. Parts of sequences are not
// touched, and without a target nothing is ended.
void Tween::TakeRole(const char* role) {
    role_ = role;
    Runner::EachOf(target_.get(), [&](Tween& other) {
        if (&other != this && other.role_ == role) other.Kill();
    });
}

bool Tween::IsOrphan() const { return HasLostObject(); }

bool Tween::HasLostObject() const {
    // A handle that never had an object has the id 0 and is not lost, so tweens of plain numbers
    // and sequences can live without one.
    const auto isGone = [](const Handle<Object>& object) { return object.id() != 0 && !object; };
    return isGone(moved_) || isGone(target_);
}

void Tween::Release() {
    onUpdate_ = nullptr;
    onComplete_ = nullptr;
}

double Tween::Total() const {
    if (loops_ < 0) return std::numeric_limits<double>::infinity();
    return static_cast<double>(duration_) * loops_;
}

void Tween::Step() {
    double frame = isUnscaled_ ? Time::UnscaledFrame() : Time::Frame();
    // What the frame has left after the delay goes into the motion: with 0.010 to wait and a frame
    // of 0.016, it moves by 0.006. Backwards no delay is waited for.
    if (delayLeft_ > 0 && !isBackwards_) {
        delayLeft_ -= static_cast<float>(frame);
        if (delayLeft_ > 0) return;
        frame = std::exchange(delayLeft_, 0.0f) * -1.0;
    }
    MoveTo(elapsed_ + (isBackwards_ ? -frame : frame), true);
    // A callback may have ended or paused it, or destroyed what it moves.
    if (!isActive_ || !isPlaying_ || HasLostObject()) return;
    if (isBackwards_) {
        // At the start it only stops and stays active, so it can be played again. At the end it is
        // over.
        if (elapsed_ <= 0) isPlaying_ = false;
    } else if (elapsed_ >= Total()) {
        Finish();
    }
}

// If a callback moves the same tween again, the outer move is marked as replaced and must not
// overwrite the newer one. Pausing counts as an interruption only if the tween was playing when
// the move began; otherwise a jump on a paused tween would stop itself.
Tween::Motion::Motion(const Tween& moved, bool tell)
    : tween(moved), outer(innermost_), mayPause(tell && moved.isPlaying_ && !moved.isPart_) {
    for (Motion* at = outer; at != nullptr; at = at->outer) {
        if (&at->tween == &tween) at->isReplaced = true;
    }
    innermost_ = this;
}

Tween::Motion::~Motion() { innermost_ = outer; }

// Goes outwards from the innermost move through the sequences around it, and stops at the first
// tween that is no part: moves beyond that merely led here through a callback.
bool Tween::IsInterrupted() {
    for (const Motion* at = innermost_; at != nullptr; at = at->outer) {
        const Tween& tween = at->tween;
        if (at->isReplaced || !tween.isActive_ || tween.HasLostObject() ||
            (at->mayPause && !tween.isPlaying_)) {
            return true;
        }
        if (!tween.isPart_) break;
    }
    return false;
}

void Tween::MoveTo(double elapsed, bool tell) {
    const Motion motion(*this, tell);
    if (!std::exchange(hasBegun_, true)) Begin();
    // Compared with the old time, so this has to come before it is overwritten.
    isReturning_ = isBackwards_ || elapsed < elapsed_;
    elapsed_ = std::clamp(elapsed, 0.0, Total());
    std::int64_t pass = 0;
    double part = elapsed < 0 ? 0 : 1;
    if (duration_ > 0) {
        part = elapsed_ / duration_;
        pass = static_cast<std::int64_t>(part);
        // The very end belongs to the last pass, not to one after it. Three loops of 2 seconds at
        // 6 give pass 2 and part 1, instead of pass 3 and part 0.
        if (loops_ > 0) pass = std::min<std::int64_t>(pass, loops_ - 1);
        part -= static_cast<double>(pass);
    }
    const bool isYoyo = loopKind_ == LoopKind::Yoyo;
    isTelling_ = tell;
    // Told moves visit the end of each pass that they cross, so one long frame skips no calls;
    // silent ones jump.
    while (tell && pass > pass_) {
        const bool counts = EndPass(isYoyo && pass_ % 2 == 1 ? 0 : 1, !isYoyo);
        if (motion.isReplaced) return;
        if (IsInterrupted()) {  // it goes on from the end of this pass
            // The pass is not counted yet, so its end is visited again later and reaches what the
            // interruption left out. A move from 0 to 2.4 of a 1 second tween that is paused there
            // resumes at 1.
            elapsed_ = static_cast<double>(duration_) * static_cast<double>(pass_ + 1);
            return;
        }
        pass_ = counts ? pass_ + 1 : pass;
    }
    // Backwards into the pass before: that is a jump to its end.
    if (pass < pass_) isTelling_ = false;
    pass_ = pass;
    if (isYoyo && pass % 2 == 1) part = 1 - part;
    const float position =
        Evaluate(ease_ == Ease::Unset ? defaultEase_ : ease_, static_cast<float>(part));
    // Incremental loops go on from the last end: half of pass 2 is position 2.5.
    Apply(position + (loopKind_ == LoopKind::Incremental ? static_cast<float>(pass) : 0));
    if (tell && !IsInterrupted()) Tell(onUpdate_);
}

void Tween::Finish() {
    // The tween is over before its callback runs, so completing it again from there does nothing.
    isActive_ = false;
    Action done = std::exchange(onComplete_, nullptr);
    Tell(done);
}

void Tween::Tell(Action& action) {
    try {
        action();
    } catch (const std::exception& e) {
        Log::Error(e.what());
        // A callback that has thrown is dropped, so that it does not fail again in each frame.
        action = nullptr;
    }
}

}  // namespace engine
