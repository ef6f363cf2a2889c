#pragma once

#include <cstdint>
#include <vector>

#include "core/frame/Singleton.h"
#include "engine/base/Delegate.h"

namespace game {

/// Runs a callback once after a delay of game time. A task has no name, only the number of its
/// slot, which is used again as soon as the task has run or was deleted. It may bring a packet of
/// `DataPacketPool`, which is destroyed after it. A task that fails is logged; the others go on.
class DelayedTaskMgr : public Singleton<DelayedTaskMgr> {
public:
    /// Gets the handle of the packet, 0 for none.
    using OnExecute = engine::Delegate<void(int)>;

    /// Puts the tasks on the frame. Start-up calls it once.
    void Init();

    /// Returns the slot. A task that is added while others run is counted down in the same frame
    /// when its slot comes after theirs.
    int AddTask(float t, OnExecute task, int dpIdx);
    /// The same for a closure without arguments.
    template <class F>
    int After(float seconds, F task) {
        return AddTask(seconds, OnExecute::Closure([task = std::move(task)](int) { task(); }), 0);
    }
    // A slot without a pending task is left alone.
    void ResetTime(int idx, float time);
    void DelTask(int i);

    void OnUpdate();

private:
    friend class Singleton<DelayedTaskMgr>;

    struct TaskInfo {
        bool IsFree() const;

        float time = 0;
        OnExecute onExecute;
        int dataPacketIdx = 0;
        std::uint32_t generation = 0;  // the tasks that this slot has had
    };

    DelayedTaskMgr() = default;
    /// Null when no task is pending there.
    TaskInfo* Find(int slot);

    std::vector<TaskInfo> tasks_;
};

}  // namespace game
