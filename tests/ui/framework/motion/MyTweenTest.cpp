#include <gtest/gtest.h>

#include <vector>

#include "engine/base/Time.h"
#include "tests/support/ClientTest.h"
#include "ui/framework/motion/MyTween.h"

namespace game {
namespace {

using engine::SceneObject;

class HeightTween : public MyTween {
protected:
    void OnStart() override {
        start_ = GetTransform().Position().y;
        end_ = Info<float>("height");
    }
    void SetValue(const Easing& ease, float f) override {
        GetTransform().SetPosition({0, ease(start_, end_, f), 0});
    }

private:
    float start_ = 0;
    float end_ = 0;
};

class MyTweenTest : public ClientTest {
protected:
    MyTweenTest() { engine::Time::SetScale(0.25f * kFramesPerSecond); }

    /// The heights after each of the next frames, a quarter of a second apart.
    std::vector<float> Heights(int frames) {
        std::vector<float> heights;
        for (int i = 0; i < frames; ++i) {
            RunFrames();
            heights.push_back(object.GetTransform().Position().y);
        }
        return heights;
    }

    SceneObject& object = SceneObject::Create("Leaf");
    int ends = 0;
    const engine::Action end = engine::Action::Closure([this] { ++ends; });
};

TEST_F(MyTweenTest, PassesEndAsTheirLoopSays) {
    constexpr int kOutQuad = 1;
    const struct {
        const char* name;
        float seconds;
        int ease;
        MyTween::LoopType loop;
        int count;
        std::vector<float> heights;
        int ends;
    } cases[] = {
        {"once", 1, 21, MyTween::LoopType::None, -1, {1, 2, 3, 4, 4, 4}, 1},
        {"slower to the end", 0.5f, kOutQuad, MyTween::LoopType::None, -1, {3, 4, 4}, 1},
        {"at once", 0, 21, MyTween::LoopType::None, -1, {4, 4}, 1},
        {"again and again", 0.5f, 21, MyTween::LoopType::Loop, -1, {2, 4, 2, 4, 2, 4}, 0},
        {"there and back", 0.5f, 21, MyTween::LoopType::PingPong, 3, {2, 4, 2, 0, 2, 4, 4}, 1},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        object.GetTransform().SetPosition({});
        ends = 0;
        MyTween::Launch<HeightTween>(&object, c.seconds, c.ease, c.loop)
            ->AddInfo({"height", 4.0f})
            ->AddAction(end)
            ->SetExecuteCount(c.count);
        EXPECT_EQ(Heights(static_cast<int>(c.heights.size())), c.heights);
        EXPECT_EQ(ends, c.ends);
    }
}

TEST_F(MyTweenTest, ANewLaunchForgetsTheOldEnd) {
    MyTween::Launch<HeightTween>(&object, 1)->AddInfo({"height", 4.0f})->AddAction(end);
    EXPECT_EQ(Heights(2), (std::vector<float>{1, 2}));
    MyTween::Launch<HeightTween>(&object, 0.5f)->AddInfo({"height", 0.0f});
    EXPECT_EQ(Heights(3), (std::vector<float>{1, 0, 0}));
    EXPECT_EQ(ends, 0);
    EXPECT_EQ(object.Components().size(), 2u);
}

TEST_F(MyTweenTest, AStoppedTweenIsGoneAtOnce) {
    MyTween::Launch<HeightTween>(&object, 0.5f)->AddInfo({"height", 4.0f})->AddAction(end);
    EXPECT_EQ(Heights(1), std::vector<float>{2});
    MyTween::Stop<HeightTween>(object);
    EXPECT_FALSE(MyTween::HasTween<HeightTween>(&object));
    MyTween::Launch<HeightTween>(&object, 0.5f)->AddInfo({"height", 0.0f});
    EXPECT_EQ(Heights(3), (std::vector<float>{1, 0, 0}));
    EXPECT_EQ(ends, 0);
}

TEST_F(MyTweenTest, InvalidArgumentsAreLoggedAndMoveNothing) {
    EXPECT_EQ(MyTween::Launch<HeightTween>(nullptr, 1), nullptr);
    EXPECT_EQ(MyTween::Launch<HeightTween>(&object, 1, 32), nullptr);
    for (const engine::ValueList& info :
         {engine::ValueList{}, engine::ValueList{"height"}, engine::ValueList{"height", 4}}) {
        MyTween::Launch<HeightTween>(&object, 1)->AddInfo(info)->AddAction(end);
        EXPECT_EQ(Heights(5), std::vector<float>(5, 0));
        EXPECT_FALSE(TakeErrors().empty());
    }
    EXPECT_EQ(ends, 0);
}

}  // namespace
}  // namespace game
