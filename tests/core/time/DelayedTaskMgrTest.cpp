#include <gtest/gtest.h>

#include <stdexcept>

#include "core/events/DataPacketPool.h"
#include "core/frame/Updater.h"
#include "core/time/DelayedTaskMgr.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"

namespace game {
namespace {

class DelayedTasks : public testing::Test {
protected:
    DelayedTasks() { engine::Time::Start(0.25f); }

    template <class F>
    int Add(float seconds, F task, int packet = 0) {
        return tasks_.AddTask(seconds, DelayedTaskMgr::OnExecute::Closure(task), packet);
    }
    /// A task that notes its number.
    int AddNoted(float seconds, int number) {
        return Add(seconds, [this, number](int) { ran_.push_back(number); });
    }
    std::vector<int> Pass(int frames = 1) {
        for (int i = 0; i < frames; ++i) {
            engine::Time::NextFrame();
            tasks_.OnUpdate();
        }
        return std::exchange(ran_, {});
    }

    DelayedTaskMgr& tasks_ = DelayedTaskMgr::Instance();
    std::vector<int> ran_;
    engine::LogCapture log_;
};

using Numbers = std::vector<int>;

TEST_F(DelayedTasks, RunOnceWhenTheirTimeIsUp) {
    AddNoted(0.6f, 1);
    const int late = AddNoted(0.25f, 2);
    tasks_.ResetTime(late, 1);
    AddNoted(0, 3);
    EXPECT_EQ(Pass(), Numbers{3});
    EXPECT_EQ(Pass(), Numbers{});
    EXPECT_EQ(Pass(), Numbers{1});
    tasks_.Init();
    engine::Time::NextFrame();
    Updater::Instance().onUpdate();
    EXPECT_EQ(Pass(0), Numbers{2});
    tasks_.ResetTime(late, 0);  // too late
    tasks_.ResetTime(-1, 0);
    tasks_.ResetTime(1000, 0);
    EXPECT_EQ(Pass(4), Numbers{});
}

TEST_F(DelayedTasks, UseTheLowestFreeSlot) {
    const int first = AddNoted(0.25f, 1);
    const int second = AddNoted(0.25f, 2);
    tasks_.DelTask(first);
    EXPECT_EQ(AddNoted(0.25f, 3), first);
    EXPECT_EQ(Pass(), (Numbers{3, 2}));
    EXPECT_EQ(AddNoted(0.25f, 4), first);
    EXPECT_EQ(AddNoted(0.25f, 5), second);
    EXPECT_EQ(Pass(), (Numbers{4, 5}));
}

TEST_F(DelayedTasks, LeaveNoPacketBehind) {
    const struct {
        const char* name;
        void (*task)(int packet);
        std::size_t errors;
    } cases[] = {
        {"reads it", [](int packet) { EXPECT_EQ(DataPacketPool::GetInt(packet, 0), 7); }, 0},
        {"fails", [](int) { throw std::runtime_error("broken"); }, 1},
    };
    const int lent = DataPacketPool::Count();
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        const int packet = DataPacketPool::newDataPacket();
        DataPacketPool::SetInt(packet, 7);
        Add(0, c.task, packet);
        AddNoted(0, 1);
        EXPECT_EQ(Pass(), Numbers{1});
        EXPECT_EQ(Pass(), Numbers{});
        EXPECT_EQ(DataPacketPool::Count(), lent);
        EXPECT_EQ(log_.Take().size(), c.errors);
    }
    tasks_.DelTask(AddNoted(0, 1));
    tasks_.DelTask(tasks_.AddTask(1, nullptr, DataPacketPool::newDataPacket()));
    EXPECT_EQ(DataPacketPool::Count(), lent);
}

TEST_F(DelayedTasks, MayDeleteThemselvesAndPassTheirSlotOn) {
    const int packet = DataPacketPool::newDataPacket();
    int slot = -1;
    int next = -1;
    slot = Add(0, [&](int) {
        tasks_.DelTask(slot);
        next = tasks_.AddTask(0.25f, DelayedTaskMgr::OnExecute::Closure([this](int handle) {
                                  ran_.push_back(handle);
                              }),
                              packet);
    });
    EXPECT_EQ(Pass(), Numbers{});
    EXPECT_EQ(next, slot);
    EXPECT_EQ(Pass(), Numbers{packet});
}

TEST_F(DelayedTasks, MayAddMore) {
    Add(0, [this](int) {
        for (int i = 0; i < 100; ++i) AddNoted(0.25f, i);
    });
    EXPECT_EQ(Pass(2).size(), 100);
}

TEST_F(DelayedTasks, StandStillWithGameTime) {
    AddNoted(0.25f, 1);
    engine::Time::SetScale(0);
    EXPECT_EQ(Pass(9), Numbers{});
    engine::Time::SetScale(1);
    EXPECT_EQ(Pass(), Numbers{1});
}

}  // namespace
}  // namespace game
