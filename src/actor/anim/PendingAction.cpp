#include "actor/anim/PendingAction.h"

#include "core/time/DelayedTaskMgr.h"

namespace game {

void PendingAction::Start(float seconds, engine::Action action) {
    Cancel();
    if (!slot_) slot_ = std::make_shared<int>(-1);
    auto task = [slot = slot_, action = std::move(action)](int) {
        *slot = -1;
        action();
    };
    *slot_ = DelayedTaskMgr::Instance().AddTask(
        seconds, DelayedTaskMgr::OnExecute::Closure(std::move(task)), 0);
}

void PendingAction::Cancel() {
    if (!slot_ || *slot_ < 0) return;
    DelayedTaskMgr::Instance().DelTask(*slot_);
    *slot_ = -1;
}

float PendingAction::AfterClip(float clipSeconds, engine::Action action, bool force) {
    if (clipSeconds > 0) {
        Start(clipSeconds, std::move(action));
    } else if (force) {
        action();
    }
    return clipSeconds;
}

}  // namespace game
