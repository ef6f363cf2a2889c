#include <gtest/gtest.h>

#include <stdexcept>
#include <string>
#include <thread>
#include <vector>

#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "core/frame/Coroutine_Runner.h"
#include "core/frame/Main.h"
#include "core/frame/Updater.h"
#include "core/jobs/ThreadSynchronization.h"
#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

namespace game {
namespace {

using engine::Action;

/// The entry component in a scene of its own, and a note of what runs.
class Frame : public testing::Test {
protected:
    Frame() { Main::Instance(); }
    ~Frame() override {
        for (const auto& [channel, action] : added_) channel->Remove(action);
        engine::DestroyNow(&Main::Instance().Owner());
        engine::DeletePending();
    }

    Action Note(const std::string& name) {
        return Action::Closure([this, name] { ran_.push_back(name); });
    }
    void Add(Updater::Channel& channel, const Action& action) {
        channel.Add(action);
        added_.emplace_back(&channel, action);
    }

    std::vector<std::string> Run() {
        engine::World::RunStarts();
        engine::World::RunFrame();
        engine::World::RunLateFrame();
        return std::exchange(ran_, {});
    }

    using Names = std::vector<std::string>;

    Updater& updater_ = Updater::Instance();
    Names ran_;
    std::vector<std::pair<Updater::Channel*, Action>> added_;
};

TEST_F(Frame, RunsTheChannelsInOneOrder) {
    Add(updater_.onLateUpdate, Note("late"));
    Add(updater_.onNoticeUpdate, Note("notices"));
    Add(updater_.onHPFlyNumUpdate, Note("damage numbers"));
    Add(updater_.onGhostUpdate, Note("actors"));
    Add(updater_.onUpdate, Note("general"));
    Add(updater_.onSysUpdate, Note("system"));
    ThreadSynchronization::Instance().Post([this] { ran_.emplace_back("posted"); });
    EXPECT_EQ(Run(), (Names{"posted", "system", "general", "actors", "damage numbers", "notices",
                            "late"}));
}

TEST_F(Frame, AnErrorEndsTheChannelsOfThatFrameOnly) {
    engine::LogCapture log;
    bool fails = true;
    Add(updater_.onUpdate, Note("before"));
    Add(updater_.onUpdate, Action::Closure([&fails] {
            if (fails) throw std::runtime_error("broken update");
        }));
    Add(updater_.onUpdate, Note("after"));
    Add(updater_.onGhostUpdate, Note("actor"));
    Add(updater_.onLateUpdate, Note("late"));
    EXPECT_EQ(Run(), (Names{"before", "late"}));
    EXPECT_EQ(log.Take(), Names{"broken update"});
    fails = false;
    EXPECT_EQ(Run(), (Names{"before", "after", "actor", "late"}));
}

TEST_F(Frame, ChangesCountFromTheNextRunOfTheirChannel) {
    const Action late = Note("late");
    Add(updater_.onGhostUpdate, Action::Closure([&] {
            updater_.onGhostUpdate.Remove(added_.back().second);
            Add(updater_.onNoticeUpdate, late);
        }));
    Add(updater_.onGhostUpdate, Note("second"));
    EXPECT_EQ(Run(), (Names{"second", "late"}));
}

TEST_F(Frame, ANameHoldsOneCallback) {
    const Action a = Note("a");
    const Action b = Note("b");
    const Action c = Note("c");
    updater_.AddUpdate("N", a);
    updater_.AddUpdate("N", b);
    updater_.AddUpdate("", b);
    EXPECT_EQ(Run(), Names{"a"});
    updater_.RemoveUpdate("N", b);  // only forgets the name
    updater_.AddUpdate("N", c);
    EXPECT_EQ(Run(), (Names{"a", "c"}));
    updater_.RemoveUpdate("N", c);
    updater_.AddUpdate("N", b);
    updater_.RemoveUpdate("N", a);
    EXPECT_EQ(Run(), Names{"b"});
    updater_.onUpdate.Remove(b);
}

TEST_F(Frame, TakesOnePostedActionFromOtherThreads) {
    std::thread([this] {
        for (const char* name : {"1", "2", "3"}) {
            ThreadSynchronization::Instance().Post([this, name] { ran_.emplace_back(name); });
        }
    }).join();
    for (const char* name : {"1", "2", "3"}) EXPECT_EQ(Run(), Names{name});
    EXPECT_EQ(Run(), Names{});
}

TEST(Main, OnlyTheFirstOneStartsAndEndsTheClient) {
    int ends = 0;
    const auto onQuit = EventHandler::Closure([&] { ++ends; });
    EventManager::Instance().RegistEvent(EventNameDefine::EVENT_QUIT_GAME, "test", onQuit);

    Main& main = Main::Instance();
    EXPECT_EQ(main.Owner().Name(), "GameMain");
    EXPECT_EQ(&Main::Instance(), &main);
    engine::SceneObject& other = engine::SceneObject::Create("later scene");
    other.Add<Main>();
    EXPECT_EQ(&Coroutine_Runner::Instance->Owner(), &main.Owner());
    engine::DestroyNow(&other);
    EXPECT_EQ(ends, 0);
    engine::DestroyNow(&main.Owner());
    EXPECT_EQ(ends, 1);

    EventManager::Instance().RemoveEvent(EventNameDefine::EVENT_QUIT_GAME, "test", onQuit);
    engine::DeletePending();
}

}  // namespace
}  // namespace game
