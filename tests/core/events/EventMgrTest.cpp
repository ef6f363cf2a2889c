#include <gtest/gtest.h>

#include <string>
#include <thread>
#include <vector>

#include "core/events/EventMgr.h"
#include "core/events/GlobalEventListener.h"
#include "engine/base/Log.h"
#include "engine/lua/Describe.h"

namespace game {
namespace {

using Names = std::vector<std::string>;

/// Notes each event with the name of its object.
class Receiver : public engine::Component {
public:
    void onEvent(const engine::Args& event) {
        notes.push_back(Owner().Name() + event->back().Text());
        if (event->back().Text() == "again")
            EventMgr::Instance().SendEvent(event->front().Number<int>(), "!");
    }

    static inline Names notes;
};

class QueuedBus : public testing::Test {
protected:
    static void SetUpTestSuite() {
        engine::Describe<Receiver>("Receiver").Method<&Receiver::onEvent>("onEvent");
    }
    ~QueuedBus() override {
        for (auto& object : objects_) {
            bus_.RemoveEventListener(kEvent, object.get());
            engine::DestroyNow(object.get());
        }
        engine::DeletePending();
    }

    engine::SceneObject& Listen(const std::string& name) {
        engine::SceneObject& object = engine::SceneObject::Create(name);
        object.Add<Receiver>();
        bus_.RegistEventListener(kEvent, &object);
        objects_.emplace_back(&object);
        return object;
    }
    Names Deliver() {
        bus_.OnUpdate();
        return std::exchange(Receiver::notes, {});
    }

    static constexpr int kEvent = 900001;

    EventMgr& bus_ = EventMgr::Instance();
    std::vector<engine::Handle<engine::SceneObject>> objects_;
};

TEST_F(QueuedBus, DeliversWhatEveryThreadSentInOrder) {
    engine::SceneObject& a = Listen("A");
    bus_.RegistEventListener(kEvent, &a);
    Listen("B");
    bus_.SendEvent(kEvent, "1");
    std::thread([this] { bus_.SendEvent(kEvent, "2"); }).join();
    bus_.SendEvent(engine::Args());
    bus_.SendEvent(
        std::make_shared<engine::ValueList>(engine::ValueList{"UpdUIServerData", "lost"}));
    bus_.SendEvent(kEvent + 1, "nobody listens");
    EXPECT_EQ(Deliver(), (Names{"A1", "B1", "A2", "B2"}));
    EXPECT_EQ(Deliver(), Names{});
}

TEST_F(QueuedBus, ADeadOrInactiveReceiverEndsItsEvent) {
    Listen("A");
    engine::SceneObject& b = Listen("B");
    Listen("C");
    b.SetActive(false);
    bus_.SendEvent(kEvent, "1");
    EXPECT_EQ(Deliver(), Names{"A1"});
    bus_.RemoveEventListener(kEvent, &b);
    bus_.SendEvent(kEvent, "2");
    EXPECT_EQ(Deliver(), (Names{"A2", "C2"}));
    EXPECT_EQ(bus_.Count(), 2);
}

TEST_F(QueuedBus, WhatAReceiverSendsComesInTheSamePass) {
    Listen("A");
    bus_.SendEvent(kEvent, "again");
    EXPECT_EQ(Deliver(), (Names{"Aagain", "A!"}));
}

TEST_F(QueuedBus, AListenerHearsAnIdAsLongAsOneCallbackIsLeft) {
    engine::SceneObject& object = engine::SceneObject::Create("listener");
    objects_.emplace_back(&object);
    GlobalEventListener& listener = object.Add<GlobalEventListener>();
    EXPECT_EQ(GlobalEventListener::Instance(), &listener);

    const auto note = [](const std::string& name) {
        return GlobalEventHandler::Closure([name](const engine::Args& event) {
            Receiver::notes.push_back(name + event->at(1).Text());
        });
    };
    const GlobalEventHandler a = note("a");
    const GlobalEventHandler b = note("b");
    listener.AddEventListener(kEvent, a, "A");
    listener.AddEventListener(kEvent, b, "A");
    listener.AddEventListener(kEvent, b, "B");
    bus_.SendEvent(kEvent, 1);
    EXPECT_EQ(Deliver(), (Names{"a1", "b1"}));
    bus_.SendEvent(std::make_shared<engine::ValueList>(
        engine::ValueList{std::to_string(kEvent), "an id as text"}));
    EXPECT_EQ(Deliver(), Names{});
    listener.DelEventListener(kEvent, a, "A");
    bus_.SendEvent(kEvent, 2);
    EXPECT_EQ(Deliver(), Names{"b2"});
    listener.DelEventListener(kEvent, b, "B");
    EXPECT_EQ(bus_.Count(), 0);
}

}  // namespace
}  // namespace game
