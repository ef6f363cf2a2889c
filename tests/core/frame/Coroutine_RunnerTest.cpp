#include <gtest/gtest.h>

#include "core/frame/Coroutine_Runner.h"
#include "engine/lua/Lua.h"
#include "engine/scene/SceneObject.h"
#include "tests/engine/Frame.h"

namespace game {
namespace {

using engine::RunFrames;

class RunnerTest : public testing::Test {
protected:
    RunnerTest() {
        engine::Time::Start(0.25f);
        engine::SceneObject::Create("runner").Add<Coroutine_Runner>();
        lua_.ExposeClasses("Core");
    }
    ~RunnerTest() override {
        engine::DestroyNow(&Coroutine_Runner::Instance->Owner());
        engine::DeletePending();
    }

    engine::Action Count() {
        return engine::Action::Closure([this] { ++calls_; });
    }

    engine::Lua lua_;
    int calls_ = 0;
};

engine::Routine ThreeFrames() {
    for (int i = 0; i < 3; ++i) co_await engine::Wait::NextFrame();
}

TEST_F(RunnerTest, CallsBackWhenTheWaitIsOver) {
    const struct {
        const char* name;
        engine::Value awaited;
        int frames;
    } cases[] = {
        {"nothing", {}, 1},
        {"anything", "text", 1},
        {"a routine",
         engine::SharedRecord{std::make_shared<engine::Routine>(ThreeFrames()),
                              &engine::Class::Of<engine::Routine>()},
         3},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        calls_ = 0;
        Coroutine_Runner::Instance->YieldAndCallback(c.awaited, Count());
        RunFrames(c.frames - 1);
        EXPECT_EQ(calls_, 0);
        RunFrames(3);
        EXPECT_EQ(calls_, 1);
    }
}

TEST_F(RunnerTest, ScriptsAreCalledLater) {
    lua_.Run(R"(
        calls = 0
        local runner = Core.Coroutine_Runner.Instance
        runner:WaitToInvokeToLua(function() calls = calls + 1 end, 0.5)
        runner:WaitToInvokeToLua("no function", 0.25)
        runner:YieldAndCallback(nil, function() calls = calls + 10 end)
    )",
             "test");
    const auto calls = [&] { return lua_.Globals()->Get("calls").Number<int>(); };
    RunFrames();
    EXPECT_EQ(calls(), 10);
    RunFrames();
    EXPECT_EQ(calls(), 11);
}

TEST_F(RunnerTest, TheLastOneMadeIsTheInstance) {
    engine::SceneObject& other = engine::SceneObject::Create("other");
    const auto& second = other.Add<Coroutine_Runner>();
    EXPECT_EQ(Coroutine_Runner::Instance.get(), &second);
    engine::World::Clear();
    EXPECT_EQ(Coroutine_Runner::Instance.get(), &second);
}

}  // namespace
}  // namespace game
