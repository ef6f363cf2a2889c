/*
 * Replaces the global new and delete operators to count allocations, then drives packets, delayed
 * tasks and timers through 2000 frames. The first 1000 let pools and containers grow to their
 * working size; the second 1000 must not allocate at all.
 */
#include <gtest/gtest.h>

#include <atomic>
#include <cstdlib>
#include <new>

#include "core/events/DataPacketPool.h"
#include "core/time/DelayedTaskMgr.h"
#include "core/time/TimersManager.h"
#include "engine/base/Time.h"
#include "engine/scene/SceneObject.h"

// The thread sanitizer's allocator cannot be replaced.
#if !__has_feature(thread_sanitizer)

namespace {

// Atomic because any thread of the program may allocate. Its constant initial value is in place
// before other static objects allocate.
std::atomic<int> allocations = 0;

void* Allocate(std::size_t size, std::size_t alignment) {
    ++allocations;
    // aligned_alloc expects a size that is a multiple of the alignment, so the size is rounded up:
    // 20 bytes at alignment 16 become 32.
    void* memory = std::aligned_alloc(alignment, (size + alignment - 1) / alignment * alignment);
    if (memory == nullptr) throw std::bad_alloc();
    return memory;
}

}  // namespace

// The whole test program counts what it allocates.
void* operator new(std::size_t size) { return Allocate(size, __STDCPP_DEFAULT_NEW_ALIGNMENT__); }
void* operator new(std::size_t size, std::align_val_t alignment) {
    return Allocate(size, static_cast<std::size_t>(alignment));
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }
void operator delete(void* memory, std::align_val_t) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t, std::align_val_t) noexcept { std::free(memory); }

namespace game {
namespace {

TEST(Allocations, SteadyUseOfPacketsAndTimersNeedsNone) {
    engine::Time::Start(0.25f);
    TimersManager& timers = engine::SceneObject::Create("GameMain").Add<TimersManager>();
    DelayedTaskMgr& tasks = DelayedTaskMgr::Instance();
    // Both closures are made once, before the loop, so that making them does not count.
    const auto read = DelayedTaskMgr::OnExecute::Closure(
        [](int packet) { EXPECT_EQ(DataPacketPool::GetInt(packet, 1), 7); });
    const auto nothing = TimersManager::TimerManagerHandler::Closure([] {});
    DataPacket packet;

    for (int frame = 0; frame < 2000; ++frame) {
        // Reads the count and resets it in one step. A count other than 0 also proves that the
        // replaced operators are in use.
        if (frame == 1000) EXPECT_NE(allocations.exchange(0), 0);
        engine::Time::NextFrame();
        packet.SetString("text").SetFloat(1).SetObject(2).Clear();
        for (int i = 0; i < 10; ++i) {
            const int handle = DataPacketPool::newDataPacket();
            // The bool takes cell 0, so the 7 lands in cell 1, where the task looks for it.
            DataPacketPool::SetBool(handle, true);
            DataPacketPool::SetInt(handle, 7);
            tasks.AddTask(static_cast<float>(i) / 10, read, handle);
        }
        tasks.OnUpdate();
        timers.AddTimer("a name beyond what fits into a string itself", 0, nothing);
        timers.OnFrame();
    }
    EXPECT_EQ(allocations, 0);
    for (int i = 0; i < 10; ++i) {
        engine::Time::NextFrame();
        tasks.OnUpdate();
    }
    engine::DestroyNow(&timers.Owner());
    engine::DeletePending();
}

}  // namespace
}  // namespace game

#endif
