/*
 * Plays other tweens and calls along one time line, driven as a single tween. Adding a part sorts
 * it in by its beginning and stretches the duration; the base class then turns frame time into a
 * position, and Go brings each part that is concerned to it. The sequence and each part remember
 * separately where they last stood, so a pass that a call has interrupted can be taken up again.
 */
#include "engine/tween/Sequence.h"

#include <algorithm>
#include <cstddef>
#include <utility>

namespace engine {

// It moves no object itself and starts with no length. The linear default keeps its position
// proportional to time, so parts run at their own speed unless an ease is set.
Sequence::Sequence() : Tween(nullptr, 0, Ease::Linear) {}

std::shared_ptr<Sequence> Sequence::Create() {
    auto made = std::make_shared<Sequence>();
    Start(made);
    return made;
}

std::shared_ptr<Sequence> Sequence::Append(const Pointer& tween) {
    return Insert(duration_, tween);
}

std::shared_ptr<Sequence> Sequence::Join(const Pointer& tween) { return Insert(lastBegin_, tween); }

std::shared_ptr<Sequence> Sequence::Insert(float seconds, const Pointer& tween) {
    // What cannot be added is ignored without an error, and so is anything added to a sequence
    // that is itself a part, since its length is already fixed in the outer one.
    if (tween != nullptr && tween.get() != this && tween->isActive_ && !tween->isPart_ &&
        !isPart_) {
        tween->isPart_ = true;
        // This must come before the length is taken, because the total of an endless tween is
        // infinite. With a delay of 0.5 and two loops of 1 second, a part inserted at 3 ends at
        // 5.5.
        if (tween->loops_ < 0) tween->loops_ = 1;
        const float length = tween->delay_ + static_cast<float>(tween->Total());
        // The part starts out where the sequence stands now, so a call inserted behind that place
        // is not made up for.
        Add({seconds, seconds + length, tween, nullptr, at_});
    }
    return std::static_pointer_cast<Sequence>(shared_from_this());
}

std::shared_ptr<Sequence> Sequence::AppendInterval(float seconds) {
    lastBegin_ = duration_;
    duration_ += std::max(seconds, 0.0f);
    return std::static_pointer_cast<Sequence>(shared_from_this());
}

std::shared_ptr<Sequence> Sequence::AppendCall(Action action) {
    return InsertCall(duration_, std::move(action));
}

std::shared_ptr<Sequence> Sequence::InsertCall(float seconds, Action action) {
    Add({seconds, seconds, nullptr, std::move(action), at_});
    return std::static_pointer_cast<Sequence>(shared_from_this());
}

void Sequence::Release() {
    Tween::Release();
    for (const Part& part : parts_) {
        if (part.tween != nullptr) part.tween->isActive_ = false;  // the next frame drops it
    }
    parts_.clear();
}

void Sequence::Add(Part part) {
    lastBegin_ = part.begin;
    duration_ = std::max(duration_, part.end);
    // Parts with the same beginning stay in the order in which they were added, and their calls
    // are made in that order.
    const auto place = std::ranges::upper_bound(parts_, part.begin, {}, &Part::begin);
    parts_.insert(place, std::move(part));
}

void Sequence::Apply(float position) {
    // It stands at its start already, and does not leave it.
    if (isReturning_ && position <= 0 && at_ == kBeforeAll) isTelling_ = false;
    Go(position * duration_);
}

bool Sequence::EndPass(float position, bool restarts) {
    // The end may lie between two frames.
    if (!Go(position * duration_)) return true;
    if (restarts) {
        // The way back to the start only resets the parts for the next pass, so it is silent. The
        // flag is restored because MoveTo goes on to use it.
        const bool wasTelling = std::exchange(isTelling_, false);
        Go(0);
        isTelling_ = wasTelling;
    }
    return true;
}

// Calls count as lost, so they cannot keep a sequence alive whose tweens have all lost their
// objects. One made only of calls is no orphan.
bool Sequence::IsOrphan() const {
    if (Tween::IsOrphan()) return true;
    const auto isTween = [](const Part& part) { return part.tween != nullptr; };
    const auto isLost = [](const Part& part) {
        return part.tween == nullptr || part.tween->IsOrphan();
    };
    return std::ranges::any_of(parts_, isTween) && std::ranges::all_of(parts_, isLost);
}

bool Sequence::Go(float time) {
    // The time is taken over at once, even if a call interrupts the walk. The parts not reached
    // keep their own older place, and that makes them due next time.
    const float from = std::exchange(at_, time);
    // What a part calls may add others.
    if (time >= from) {
        for (std::size_t i = 0; i < parts_.size() && parts_[i].begin <= time; ++i) {
            if (parts_[i].end >= parts_[i].at) Move(parts_[i], time);
            if (IsInterrupted()) return false;
        }
    } else {
        // Backwards the last part goes first, so that where several move the same thing, the
        // earliest has the final word.
        for (std::size_t i = parts_.size(); i-- > 0;) {
            if (parts_[i].begin <= parts_[i].at && parts_[i].end >= time) Move(parts_[i], time);
            if (IsInterrupted()) return false;
        }
    }
    // What begins at the start is to come again, unless the way there has just told of it.
    if (time <= 0 && (time < from || isReturning_ || !isTelling_)) {
        at_ = kBeforeAll;
        for (Part& part : parts_) part.at = kBeforeAll;
    }
    return true;
}

void Sequence::Move(Part& part, float to) {
    const float from = std::exchange(part.at, to);
    if (part.tween == nullptr) {
        // The action is copied before the call, because the call may add parts and so move the
        // list that holds it.
        if (isTelling_ && part.begin > from && part.begin <= to) Action(part.action)();
        return;
    }
    const Pointer tween = part.tween;
    if (tween->IsOrphan()) return;
    // It was there already.
    if (from >= part.end && to >= part.end) return;
    const bool ends = from < part.end && to >= part.end;
    const float delay = part.begin + tween->delay_;
    // Moving it now would make it read its start value before its turn.
    if (to < delay && !tween->hasBegun_) return;
    part.at = from;  // until it is there: a call in it may interrupt it
    // At the end the exact total is used, so rounding cannot leave it short. A part at 2 with a
    // delay of 0.5 stands at 0.5 when the sequence is at 3.
    tween->MoveTo(ends ? tween->Total() : to - delay, isTelling_);
    if (IsInterrupted()) return;
    // Looked up anew, since a call may have added parts and left the reference dangling.
    std::ranges::find(parts_, tween, &Part::tween)->at = to;
    if (ends && isTelling_) tween->Tell(tween->onComplete_);
}

}  // namespace engine
