#include <gtest/gtest.h>

#include <stdexcept>

#include "core/time/TimersManager.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

namespace game {
namespace {

using Numbers = std::vector<int>;

struct PooledTimers : testing::Test {
    PooledTimers() { engine::Time::Start(0.25f); }
    ~PooledTimers() override {
        engine::Time::SetScale(1);
        engine::DestroyNow(&main_);
        engine::DeletePending();
    }

    TimersManager::TimerManagerHandler Note(int number) {
        return TimersManager::TimerManagerHandler::Closure(
            [this, number] { ran_.push_back(number); });
    }
    TimersManager::TimerManagerCountHandlerArgs NoteSteps() {
        return TimersManager::TimerManagerCountHandlerArgs::Closure(
            [this](int left, const engine::Args& args) {
                EXPECT_EQ(args->at(0), engine::Value("text"));
                ran_.push_back(left);
            });
    }
    Numbers Pass(int frames = 1) {
        for (int i = 0; i < frames; ++i) {
            engine::Time::NextFrame();
            engine::World::RunStarts();
            engine::World::RunFrame();
        }
        return std::exchange(ran_, {});
    }

    engine::SceneObject& main_ = engine::SceneObject::Create("GameMain");
    TimersManager& timers_ = main_.Add<TimersManager>();
    const engine::Args args_ = std::make_shared<engine::ValueList>(engine::ValueList{"text"});
    Numbers ran_;
    engine::LogCapture log_;
};

TEST_F(PooledTimers, RunOnceFromTheNextFrameOn) {
    EXPECT_TRUE(timers_.AddTimer("a", 0, Note(1)));
    EXPECT_TRUE(timers_.IsHaveTimer("a"));
    EXPECT_FALSE(timers_.IsRunning("a"));
    EXPECT_EQ(Pass(), Numbers{1});
    EXPECT_FALSE(timers_.IsHaveTimer("a"));
    EXPECT_EQ(Pass(), Numbers{});
    EXPECT_FALSE(timers_.IsRunning("a"));

    EXPECT_FALSE(timers_.AddTimer("", 0, Note(1)));
    EXPECT_FALSE(timers_.AddTimer("a", -1, Note(1)));
    EXPECT_FALSE(timers_.AddTimerCount("a", -0.5f, NoteSteps(), args_));
}

TEST_F(PooledTimers, RepeatFromThePassThatCalled) {
    timers_.AddTimerRepeat("a", 0.6f, Note(1));
    EXPECT_EQ(Pass(2), Numbers{});
    EXPECT_EQ(Pass(1), Numbers{1});
    EXPECT_EQ(Pass(2), Numbers{});
    EXPECT_EQ(Pass(1), Numbers{1});
}

TEST_F(PooledTimers, CountDownInSteps) {
    timers_.AddTimerCount("a", 3.7f, NoteSteps(), args_);
    EXPECT_EQ(Pass(4), Numbers{});
    EXPECT_EQ(timers_.getTimeCount("a"), 3);
    EXPECT_EQ(Pass(1), Numbers{2});  // a step takes a little more than its time
    EXPECT_EQ(Pass(10), (Numbers{1, 0}));
    EXPECT_EQ(Pass(9), Numbers{});
    timers_.AddTimerCount("a", 0.2f, 2, NoteSteps(), args_);
    EXPECT_EQ(Pass(9), (Numbers{1, 0}));
}

TEST_F(PooledTimers, RestWhileSuspended) {
    timers_.AddTimer("ab", 0.5f, Note(1));
    timers_.AddTimer("ac", 0.5f, Note(2));
    timers_.BreakTimer("ab");
    Pass();
    timers_.BreakTimerWithPrefix("a");
    EXPECT_EQ(Pass(4), Numbers{});
    EXPECT_EQ(timers_.RealGameTime("ac"), engine::Time::Real());
    timers_.ResumeTimerWithPrefix("a");
    EXPECT_EQ(timers_.RealGameTime("ab"), 0);
    EXPECT_EQ(timers_.RealGameTime("ac"), 0.25f);
    EXPECT_EQ(Pass(), (Numbers{1, 2}));
}

TEST_F(PooledTimers, AreDestroyedByNameAndByPrefix) {
    timers_.AddTimerRepeat("abc", 0, Note(1));
    timers_.AddTimerRepeat("b", 0, Note(2));
    EXPECT_EQ(Pass(), (Numbers{1, 2}));
    timers_.AddTimer("abd", 0, Note(3));
    timers_.AddTimer("x", 0, Note(4));
    EXPECT_FALSE(timers_.Destroy("x"));
    timers_.ClearTimerWithPrefix("ab");
    EXPECT_FALSE(timers_.IsHaveTimer("abc"));
    EXPECT_EQ(Pass(), (Numbers{3, 2}));
    EXPECT_TRUE(timers_.Destroy("b"));
    EXPECT_TRUE(timers_.Destroy("b"));
    EXPECT_EQ(Pass(), Numbers{});
}

TEST_F(PooledTimers, FollowGameTimeWhenToldAtOnce) {
    timers_.AddTimer("a", 0.5f, Note(1));
    timers_.SetTimeScale("a");
    timers_.PauseGame();
    EXPECT_EQ(Pass(9), Numbers{});
    timers_.SlowGamePlay(50, 2);
    EXPECT_EQ(engine::Time::Scale(), 0);
    timers_.SlowGamePlay(100, 2);
    EXPECT_EQ(Pass(2), Numbers{1});
    timers_.SetTimeScale("a");
    EXPECT_EQ(log_.Take(), std::vector<std::string>{"a Error"});
}

TEST_F(PooledTimers, HandlersMayUseTheirOwnName) {
    const auto again = [this] { timers_.AddTimer("a", 0, Note(2)); };
    const auto againSteps = [this](int, const engine::Args&) { timers_.AddTimer("a", 0, Note(2)); };
    timers_.AddTimer("a", 0, TimersManager::TimerManagerHandler::Closure(again));
    EXPECT_EQ(Pass(9), Numbers{2});
    timers_.AddTimerCount("a", 0.1f, 1,
                          TimersManager::TimerManagerCountHandlerArgs::Closure(againSteps), args_);
    EXPECT_EQ(Pass(9), Numbers{2});
}

TEST_F(PooledTimers, AFailureEndsThePassAndIsNotRepeated) {
    const auto fail = [] { throw std::runtime_error("broken"); };
    timers_.AddTimer("a", 0, TimersManager::TimerManagerHandler::Closure(fail));
    timers_.AddTimer("b", 0, Note(1));
    EXPECT_EQ(Pass(), Numbers{});
    EXPECT_EQ(log_.Take().size(), 1);
    EXPECT_EQ(Pass(2), Numbers{1});
    EXPECT_TRUE(log_.Take().empty());
}

class Window : public engine::Component {
public:
    void OnTimer() { ++calls; }
    int calls = 0;
};

TEST_F(PooledTimers, GoWithTheObjectTheyCall) {
    Window& window = engine::SceneObject::Create("window").Add<Window>();
    timers_.AddTimerRepeat("a", 0,
                           TimersManager::TimerManagerHandler::To<&Window::OnTimer>(&window));
    Pass();
    EXPECT_EQ(window.calls, 1);
    engine::DestroyNow(&window.Owner());
    engine::DeletePending();
    Pass(2);
    EXPECT_FALSE(timers_.IsRunning("a"));
}

TEST_F(PooledTimers, ASecondServiceRemovesItself) {
    EXPECT_EQ(TimersManager::Instance(), &timers_);
    main_.Add<TimersManager>();
    engine::World::RunDestructions();
    EXPECT_EQ(TimersManager::Instance(), &timers_);
    EXPECT_EQ(main_.Components().size(), 2);  // with the transform
}

TEST_F(PooledTimers, AnActionMayWaitAsARoutine) {
    timers_.StartRoutine(TimersManager::DelayToInvokeDo(Note(1), 0.5f));
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(ran_, Numbers{});
        engine::Time::NextFrame();
        engine::Routines::RunFrame();
    }
    EXPECT_EQ(ran_, Numbers{1});
}

}  // namespace
}  // namespace game
