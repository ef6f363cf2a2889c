#include <gtest/gtest.h>

#include <stdexcept>

#include "core/frame/Updater.h"
#include "core/time/DelayAction.h"
#include "core/time/TimeMgr.h"
#include "core/time/TimeTick.h"
#include "core/time/TimerManager.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/scene/SceneObject.h"
#include "tests/support/ScopedUpcall.h"

namespace game {
namespace {

struct NamedTimers : testing::Test {
    using Calls = std::vector<std::pair<std::string, float>>;

    NamedTimers() { Restart(); }
    ~NamedTimers() override { Restart(); }

    /// An empty service, and frames of a quarter second from 0 on.
    void Restart() {
        engine::Time::Start(0.25f);
        timers_.OnUpdate();
        timers_.clear();
        calls_.clear();
    }

    TimeInterval Note() {
        return TimeInterval::Closure(
            [this](const std::string& name, float left) { calls_.emplace_back(name, left); });
    }
    template <class F>
    static TimeInterval Do(F action) {
        return TimeInterval::Closure([action](const std::string&, float) { action(); });
    }
    void Add(const std::string& name, float seconds, bool always, TimeInterval callback,
             float period = -1) {
        timers_.AddTimeInterval(name,
                                std::make_shared<TimerStruct>(seconds, always, callback, period));
    }

    /// What was called in that many frames.
    Calls Tick(int frames = 1) {
        for (int i = 0; i < frames; ++i) {
            engine::Time::NextFrame();
            timers_.OnUpdate();
        }
        return std::exchange(calls_, {});
    }

    TimeMgr& timers_ = TimeMgr::Instance();
    Calls calls_;
    engine::LogCapture log_;
};

TEST_F(NamedTimers, CallBackAsTheyWereSet) {
    const struct {
        const char* name;
        float seconds;
        bool always;
        float period;
        int frames;
        std::vector<float> left;
        int remaining;
    } cases[] = {
        {"at once", 0, false, -1, 2, {0}, 0},
        {"every period, then the end", 2, false, 0.5f, 9, {1.5f, 1, 0.5f, 0}, 0},
        {"every frame for ever", -1, false, 0, 3, {-1.25f, -1.5f, -1.75f}, 1},
        {"never", -1, false, -1, 9, {}, 1},
        {"the flag wins over the period", 0.75f, true, 5, 4, {0.5f, 0.25f, 0}, 0},
        {"the rest carries over", -1, false, 0.375f, 6, {-1.5f, -1.75f, -2.25f, -2.5f}, 1},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        Restart();
        Add(c.name, c.seconds, c.always, Note(), c.period);
        Calls expected;
        for (const float left : c.left) expected.emplace_back(c.name, left);
        EXPECT_EQ(Tick(c.frames), expected);
        EXPECT_EQ(timers_.GetTimerCount(), c.remaining);
    }
}

TEST_F(NamedTimers, TakePartFromTheNextTickOn) {
    Add("a", 1, false, Note());
    EXPECT_FALSE(timers_.CheckHasTimeInterval("a"));
    EXPECT_EQ(timers_.GetTime("a"), 1);
    Tick();
    EXPECT_TRUE(timers_.CheckHasTimeInterval("a"));
    EXPECT_EQ(timers_.GetTime("a"), 0.75f);

    timers_.ResetTime("a", -5);
    EXPECT_EQ(timers_.GetTimeInterval("a")->time, -1);
    timers_.ResetTime("a", 0.5f);
    Add("b", 9, false, Note());
    timers_.clear();
    EXPECT_EQ(timers_.GetTime("a"), 0);
    EXPECT_EQ(Tick(4), Calls());
    EXPECT_TRUE(timers_.CheckHasTimeInterval("b"));
}

TEST_F(NamedTimers, TickOnceInAFrame) {
    Add("a", -1, true, Note());
    Add("b", -1, true, Note());
    engine::Time::NextFrame();
    Updater::Instance().onUpdate();
    EXPECT_EQ(calls_.size(), 2);
}

TEST_F(NamedTimers, AKnownNameKeepsItsPeriod) {
    Add("a", -1, false, nullptr, 0.5f);
    Tick();
    Add("a", 10, false, Note(), 5);
    EXPECT_EQ(Tick(3), (Calls{{"a", 9.75f}, {"a", 9.25f}}));
}

TEST_F(NamedTimers, AddingTakesAllRemovalsBack) {
    for (const int removals : {1, 2}) {
        Add("a", -1, false, Note());
        Tick();
        for (int i = 0; i < removals; ++i) timers_.RmvTimeInterval("a");
        Add("a", -1, false, Note());
        Tick();
        EXPECT_TRUE(timers_.CheckHasTimeInterval("a")) << removals;
    }
}

TEST_F(NamedTimers, CallbacksMayChangeTheTimers) {
    const struct {
        const char* name;
        void (*change)(NamedTimers&);
        std::vector<std::string> after;
    } cases[] = {
        {"remove itself", [](NamedTimers& t) { t.timers_.RmvTimeInterval("b"); }, {"a", "c"}},
        {"remove another", [](NamedTimers& t) { t.timers_.RmvTimeInterval("c"); }, {"a", "b"}},
        {"add", [](NamedTimers& t) { t.Add("d", -1, true, t.Note()); }, {"a", "b", "c", "d"}},
        {"clear", [](NamedTimers& t) { t.timers_.clear(); }, {}},
        {"clear and add itself",
         [](NamedTimers& t) {
             t.timers_.clear();
             t.Add("b", -1, true, t.Note());
         },
         {"b"}},
        {"replace its own callback",
         [](NamedTimers& t) { t.Add("b", -1, true, t.Note()); },
         {"a", "b", "c"}},
        {"tick",
         [](NamedTimers& t) {
             t.timers_.GetTimeInterval("b")->drawback = nullptr;
             t.timers_.OnUpdate();
         },
         {"a", "c"}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        Restart();
        Add("a", -1, true, Note());
        Add("b", -1, true, Do([this, &c, isFirst = std::make_shared<bool>(true)] {
                if (std::exchange(*isFirst, false))
                    c.change(*this);
                else
                    calls_.emplace_back("b", 0);
            }));
        Add("c", -1, true, Note());
        Tick();
        std::vector<std::string> after;
        for (const auto& [name, left] : Tick()) after.push_back(name);
        EXPECT_EQ(after, c.after);
    }
}

TEST_F(NamedTimers, AnEndIsAnEndEvenWhenTheCallbackAddsTheNameAgain) {
    Add("a", 0, false, Do([this] { Add("a", 5, false, Note()); }));
    Tick();
    EXPECT_EQ(timers_.GetTime("a"), 0);
    Add("", 0, false, Note());
    EXPECT_EQ(Tick(3), (Calls{{"", 0}}));
}

TEST_F(NamedTimers, AFailureCostsOneTimer) {
    Add("a", -1, true, Do([] { throw std::runtime_error("broken"); }));
    Add("b", -1, true, Note());
    EXPECT_EQ(Tick(2).size(), 2);
    EXPECT_EQ(log_.Take(), std::vector<std::string>{"key:a error:broken"});
    EXPECT_EQ(timers_.GetTimerCount(), 1);
}

class Window : public engine::Component {
public:
    void OnTimer(const std::string&, float) { ++calls; }
    int calls = 0;
};

TEST_F(NamedTimers, GoSilentlyWithTheObjectTheyCall) {
    Window& window = engine::SceneObject::Create("window").Add<Window>();
    Add("a", -1, false, TimeInterval::To<&Window::OnTimer>(&window), 0);
    Tick();
    EXPECT_EQ(window.calls, 1);
    engine::DestroyNow(&window.Owner());
    engine::DeletePending();
    Tick();
    EXPECT_EQ(timers_.GetTimerCount(), 0);
    EXPECT_TRUE(log_.Take().empty());
}

TEST_F(NamedTimers, RunADelayedActionOnce) {
    int runs = 0;
    DelayAction::DelayInvoke("a", 0.5f, engine::Action::Closure([&] { ++runs; }));
    DelayAction::DelayInvoke("b", 0.5f, nullptr);
    Tick();
    EXPECT_EQ(timers_.GetTimerCount(), 1);
    EXPECT_EQ(runs, 0);
    Tick(5);
    EXPECT_EQ(runs, 1);
}

TEST_F(NamedTimers, TellTheScriptsTheServersTimeTwiceASecond) {
    std::vector<std::uint32_t> beats;
    const ScopedUpcall scripts(TimeMgr::luaTimerCallback,
                               [&](std::uint32_t seconds) { beats.push_back(seconds); });
    timers_.OpenLuaUpdate = true;
    for (int i = 0; beats.empty() && i < 1000; ++i) Tick();

    TimerManager::Instance().RefUnifyTime(100);
    Tick(12);
    EXPECT_EQ(beats.size(), 5);
    EXPECT_EQ(beats.back(), 103);

    timers_.OpenLuaUpdate = false;
    Tick(4);
    EXPECT_EQ(beats.size(), 5);
}

TEST(TimeTick, LogsWhatPassedSinceTheLastCall) {
    engine::Time::Start(0.25f);
    engine::LogCapture log;
    TimeTick::Print("start");
    engine::Time::NextFrame();
    TimeTick::Print("end");
    EXPECT_EQ(log.Take().back(), "间隔时间250ms\tend");
}

}  // namespace
}  // namespace game
