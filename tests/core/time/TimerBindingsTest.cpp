#include <gtest/gtest.h>

#include "core/events/DataPacketPool.h"
#include "core/time/DelayedTaskMgr.h"
#include "core/time/TimeMgr.h"
#include "core/time/TimersManager.h"
#include "engine/base/Time.h"
#include "engine/lua/Lua.h"
#include "engine/scene/SceneObject.h"

namespace game {
namespace {

using engine::ScriptNumber;
using engine::ValueList;

struct TimerScripts : testing::Test {
    TimerScripts() {
        engine::Time::Start(0.25f);
        lua_.ExposeClasses("Core");
    }

    ValueList Run(const std::string& text) { return lua_.Run(text, "test"); }
    static void Tick() {
        engine::Time::NextFrame();
        TimeMgr::Instance().OnUpdate();
    }

    engine::Lua lua_;
};

TEST_F(TimerScripts, WriteAndReadPackets) {
    EXPECT_EQ(Run(R"(
        local inner = Core.DataPacket():SetShort(-2)
        local packet = Core.DataPacket()
        packet:SetInt(7):SetString(nil):SetString(""):SetPacket(inner):SetObject(1.5)
        collectgarbage()
        return packet:GetInt(0), packet:GetShort(0), packet:GetString(1), packet:GetString(2),
            packet:GetPacket(3):GetShort(0), packet:GetObject(4), packet.Count, packet.nNonius
    )"),
              (ValueList{ScriptNumber::Whole(7), ScriptNumber::Whole(0), nullptr, "",
                         ScriptNumber::Whole(-2), ScriptNumber::Real(1.5), ScriptNumber::Whole(5),
                         ScriptNumber::Whole(5)}));
}

TEST_F(TimerScripts, SharePooledPacketsWithTheCore) {
    const int handle = DataPacketPool::newDataPacket();
    DataPacketPool::SetUInt(handle, 4000000000);
    const std::string number = std::to_string(handle);
    EXPECT_EQ(Run("Core.DataPacketPoolFacade.SetString(" + number + ", nil)" +
                  "Core.DataPacketPool.SetPacketIndex(" + number + ", 9)" +
                  "return Core.DataPacketPoolFacade.GetUInt(" + number + ", 0)," +
                  "Core.DataPacketPoolFacade.SetPacketIndex"),
              (ValueList{ScriptNumber::Whole(4000000000), nullptr}));
    EXPECT_EQ(DataPacketPool::GetPacketIndex(handle, 2), 9);
    DataPacketPool::destroyDataPacket(handle);
}

TEST_F(TimerScripts, RunTimers) {
    Run(R"(
        calls = {}
        timer = Core.TimerStruct(-1, true, function(name, left) calls[#calls + 1] = name end, -1)
        Core.TimeMgr.Instance:AddTimeInterval("a", timer)
        Core.TimeMgr.Instance:AddTimeInterval(nil, timer)
        Core.DelayAction.DelayInvoke("b", 0, function() calls[#calls + 1] = "action" end)
    )");
    Tick();
    Run("timer.isAlwaysDrawBack = false; timer.contTime = 0.5");
    Tick();
    EXPECT_EQ(Run("return #calls, calls[1], calls[2], timer.curTickTime"),
              (ValueList{ScriptNumber::Whole(2), "a", "action", ScriptNumber::Real(0.25)}));
    Run("timer.drawback = function(name, left) calls[3] = left end");
    Tick();
    EXPECT_EQ(Run("Core.TimeMgr.Instance:clear() return calls[3]"),
              (ValueList{ScriptNumber::Real(-1.75)}));
}

TEST_F(TimerScripts, UseTheOtherTimersToo) {
    TimersManager& timers = engine::SceneObject::Create("GameMain").Add<TimersManager>();
    Run(R"(
        calls = {}
        local timers = Core.TimersManager.Instance
        assert(timers:AddTimer("a", 0, function() calls[1] = "plain" end))
        assert(timers:AddTimer("b", 0, function(args) calls[2] = args[2] end, {1, "second"}))
        assert(not timers:AddTimer(nil, 0, function() end))
        Core.DelayedTaskMgr.Instance:AddTask(0, function(packet) calls[3] = packet end, 0)
    )");
    engine::Time::NextFrame();
    timers.OnFrame();
    DelayedTaskMgr::Instance().OnUpdate();
    EXPECT_EQ(Run("return table.unpack(calls)"),
              (ValueList{"plain", "second", ScriptNumber::Whole(0)}));
    engine::DestroyNow(&timers.Owner());
    engine::DeletePending();
}

TEST_F(TimerScripts, ReadTheServersClock) {
    EXPECT_EQ(Run(R"(
        local clock = Core.TimerManager.Instance
        clock:SetUnifyTimeZone(-5)
        clock:RefUnifyTime(1600000000)
        local date = clock:GetUnifTime()
        return date.Hour, clock:GetIntByDateTime(date), clock.Timestam,
            clock:UTCToLocalTimeStamp(0, "yyyy-MM-dd HH:mm")
    )"),
              (ValueList{ScriptNumber::Whole(7), ScriptNumber::Whole(0),
                         ScriptNumber::Whole(1600000000), "1969-12-31 19:00"}));
}

}  // namespace
}  // namespace game
