/*
 * Keeps tasks in a list whose index is the number that callers hold, so entries are never erased,
 * only marked free and filled again by AddTask. OnUpdate counts the pending ones down, runs those
 * that reach zero and frees them through DelTask, which also destroys the packet.
 */
#include "core/time/DelayedTaskMgr.h"

#include <algorithm>
#include <utility>

#include "core/events/DataPacketPool.h"
#include "core/frame/Updater.h"
#include "core/util/Debuger.h"
#include "engine/base/Time.h"

namespace game {

namespace {

// Far below the bound that IsFree tests, so no exact comparison of floats is needed.
constexpr float kFree = -1'000'000;
constexpr float kFreeBelow = -99'999;

}  // namespace

bool DelayedTaskMgr::TaskInfo::IsFree() const { return time < kFreeBelow; }

void DelayedTaskMgr::Init() {
    Updater::Instance().onUpdate.Add(engine::Action::To<&DelayedTaskMgr::OnUpdate>(this));
}

int DelayedTaskMgr::AddTask(float t, OnExecute task, int dpIdx) {
    auto slot = std::ranges::find_if(tasks_, &TaskInfo::IsFree);
    // Growing the list invalidates iterators, so the new one is taken from emplace.
    if (slot == tasks_.end()) slot = tasks_.emplace(slot);
    slot->time = t;
    slot->onExecute = std::move(task);
    slot->dataPacketIdx = dpIdx;
    return static_cast<int>(slot - tasks_.begin());
}

DelayedTaskMgr::TaskInfo* DelayedTaskMgr::Find(int slot) {
    if (slot < 0 || slot >= static_cast<int>(tasks_.size())) return nullptr;
    TaskInfo& task = tasks_[static_cast<std::size_t>(slot)];
    return task.IsFree() ? nullptr : &task;
}

void DelayedTaskMgr::ResetTime(int idx, float time) {
    if (TaskInfo* task = Find(idx)) task->time = time;
}

void DelayedTaskMgr::DelTask(int i) {
    TaskInfo* task = Find(i);
    if (task == nullptr) return;
    task->time = kFree;
    task->onExecute = nullptr;
    ++task->generation;
    DataPacketPool::destroyDataPacket(task->dataPacketIdx);
}

void DelayedTaskMgr::OnUpdate() {
    // Tasks may add others, which moves the list.
    for (int i = 0; i < static_cast<int>(tasks_.size()); ++i) {
        TaskInfo* task = Find(i);
        if (task == nullptr) continue;
        task->time -= engine::Time::Frame();
        if (task->time > 0) continue;

        // Moved out of the slot, so that the callback stays alive while it runs, even if it
        // deletes its task or makes the list grow.
        const OnExecute execute = std::move(task->onExecute);
        const std::uint32_t generation = task->generation;
        try {
            execute(task->dataPacketIdx);
        } catch (const std::exception& e) {
            Debuger::LogError(e);
        }
        // It may have deleted itself, and another task may have its slot now.
        if (tasks_[static_cast<std::size_t>(i)].generation == generation) DelTask(i);
    }
}

}  // namespace game
