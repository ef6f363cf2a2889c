/*
 * Exercises the buses that carry events to registered handlers. EventManager passes values
 * straight on to the handlers whose parameters fit them. EventConnLua hands over a packet instead,
 * which the sender pops and fills before the send that uses it up. Handlers note what they get in
 * lists or strings, which the tests compare. Both buses are single instances shared by the tests,
 * so each test takes event ids of its own; Registrations works on a private bus.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include <memory>
#include <stdexcept>
#include <string>
#include <vector>

#include "core/events/EventConnLua.h"
#include "core/events/EventContainerOld.h"
#include "core/events/EventManager.h"
#include "engine/base/Log.h"
#include "engine/lua/Lua.h"

namespace game {
namespace {

using Names = std::vector<std::string>;

/// An id that no other test uses, so that what is left on the buses disturbs nobody.
int NewEvent() {
    static int last = 900000;
    return ++last;
}

/// A bus of its own for what all immediate buses have in common.
struct Bus : EventBus<EventHandler, EventHandler1> {
    using EventBus::Run;
};

class Registrations : public testing::Test {
protected:
    EventHandler Note(const std::string& name) {
        return EventHandler::Closure([this, name] { ran_.push_back(name); });
    }
    // The template argument picks the handlers without parameters. The exchange hands out the
    // notes and leaves an empty list for the next send.
    Names Send(int event) {
        bus_.Run<EventHandler>(event);
        return std::exchange(ran_, {});
    }

    Bus bus_;
    Names ran_;
};

TEST_F(Registrations, AnOwnerHoldsAnEventOnce) {
    const EventHandler a = Note("a");
    bus_.RegistEvent(1, "A", EventHandler());
    bus_.RegistEvent({1, 2}, "A", a);
    bus_.RegistEvent(1, "A", Note("again"));
    bus_.RegistEvent(1, "A", EventHandler1::Closure([](std::int64_t) {}));
    bus_.RegistEvent(1, "B", Note("b"));
    EXPECT_EQ(Send(1), (Names{"a", "b"}));
    // Counted are A for events 1 and 2 and B for event 1. The empty handler does not count and
    // does not block A's place, and A's later handlers for event 1 are ignored, even one of
    // another type.
    EXPECT_EQ(bus_.Count(), 3);

    bus_.RemoveEvent({1, 2}, "A", a);
    bus_.RemoveEvent(1, "C", a);
    EXPECT_EQ(Send(1), Names{"b"});
    // The owner stays known after its last event has gone, until ClearAllEvent.
    EXPECT_TRUE(bus_.HasClass("A"));
    EXPECT_FALSE(bus_.HasEvent(1, "A"));
    bus_.RegistEvent(1, "A", a);
    // An owner that registers again goes to the end of the order, so A now runs after B.
    EXPECT_EQ(Send(1), (Names{"b", "a"}));

    bus_.ClearAllEvent();
    EXPECT_EQ(Send(1), Names{});
    EXPECT_FALSE(bus_.HasClass("A"));
}

TEST_F(Registrations, ChangesDuringASendCountFromTheNextOne) {
    const EventHandler leaving = Note("leaving");
    bus_.RegistEvent(1, "A", EventHandler::Closure([&] {
                         bus_.RemoveEvent(1, "B", leaving);
                         bus_.RegistEvent(1, "C", Note("new"));
                     }));
    bus_.RegistEvent(1, "B", leaving);
    // B still runs although A has just removed it, and C does not run yet. In the second send B is
    // gone and C has its turn.
    EXPECT_EQ(Send(1), Names{"leaving"});
    EXPECT_EQ(Send(1), Names{"new"});
}

TEST(EventManager, ThePayloadChoosesTheHandlers) {
    EventManager& bus = EventManager::Instance();
    // The handlers refer to locals of the test and stay registered when it ends. The unique id
    // keeps later sends from reaching them.
    const int event = NewEvent();
    std::string got;
    // Writes the number of the handler and then each value as text, so one string shows who was
    // called and with what.
    const auto note = [&got](const char* handler, auto... values) {
        got = handler;
        ((got += " " + engine::Value(std::move(values)).Text()), ...);
    };
    using Long = std::int64_t;
    using Text = std::string;
    // All eleven handlers go into one call, because a second registration of the same owner for
    // the event would be ignored.
    bus.RegistEvent(
        event, "test", EventHandler::Closure([&] { note("0:"); }),
        EventHandler1::Closure([&](Long x) { note("1:", x); }),
        EventHandler2::Closure([&](Long x, Long y) { note("2:", x, y); }),
        EventHandler3::Closure([&](Long x, Long y, Long z) { note("3:", x, y, z); }),
        EventHandler4::Closure([&](Long x, Long y, Long z, Long u) { note("4:", x, y, z, u); }),
        EventHandler5::Closure(
            [&](Long x, Long y, Long z, const Text& s) { note("5:", x, y, z, s); }),
        EventHandler6::Closure([&](const engine::Value& x) { note("6:", Text(x.KindName()), x); }),
        EventHandler7::Closure([&](const Text& x) { note("7:", x); }),
        EventHandler8::Closure(
            [&](const Text& x, const Text& y, Long z, Long u) { note("8:", x, y, z, u); }),
        EventHandler9::Closure([&](Long x, Long y, const Text& z) { note("9:", x, y, z); }),
        EventHandler10::Closure([&](Long x, const engine::Vector3& p) { note("10:", x, p.y); }));

    const auto sends = [&](const char* expected, const auto&... payload) {
        got.clear();
        bus.SendEvent(event, payload...);
        EXPECT_EQ(got, expected);
    };
    sends("0:");
    sends("1: 7", 7);
    // An unsigned value is widened to 64 bits and must not turn into -1.
    sends("1: 4294967295", 4294967295u);
    sends("2: 1 2", short{1}, 2);
    sends("3: 1 2 3", 1, 2, 3);
    sends("4: 1 2 3 4", 1, 2, 3, 4);
    sends("5: 1 2 3 text", 1, 2, 3, "text");
    // Bools and floats have no handler of their own. They arrive at the general one as a value
    // that still knows its kind.
    sends("6: bool True", true);
    sends("6: float 0.5", 0.5f);
    sends("7: text", "text");
    sends("8: a b 1 2", "a", "b", 1, 2);
    sends("9: 1 2 text", 1, 2, "text");
    sends("10: 1 5", 1, engine::Vector3(0, 5, 0));
}

TEST(EventManager, AnErrorEndsTheSendAndStaysInside) {
    engine::LogCapture log;
    const int event = NewEvent();
    EventManager& bus = EventManager::Instance();
    int after = 0;
    bool fails = true;
    bus.RegistEvent(event, "A", EventHandler::Closure([&] {
                        if (fails) throw std::runtime_error("broken handler");
                    }));
    bus.RegistEvent(event, "B", EventHandler::Closure([&] { ++after; }));
    bus.SendEvent(event);
    // The error stops the send before B's turn, but it is logged and does not reach the sender.
    // Both handlers stay registered, so the second send gets through to B.
    EXPECT_EQ(after, 0);
    EXPECT_EQ(log.Take(), Names{"broken handler"});
    fails = false;
    bus.SendEvent(event);
    EXPECT_EQ(after, 1);
}

/// Notes what the handlers of one event read.
class ScriptBus : public testing::Test {
protected:
    ScriptBus() { bus_.RegistEvent(event_, "reader", reader_); }
    ~ScriptBus() override {
        bus_.RemoveEvent(event_, "reader", reader_);
        bus_.SendEvent(NewEvent());  // gives back a packet that a test has taken
    }

    // PopDataPacket gives the packet that the next send passes on, so the value has to be written
    // between the two calls.
    void Send(int value) {
        bus_.PopDataPacket()->SetInt(value);
        bus_.SendEvent(event_);
    }

    EventConnLua& bus_ = EventConnLua::Instance();
    const int event_ = NewEvent();
    Names read_;
    // Kept as a member because RemoveEvent has to be given the same handler that was registered.
    const EventConnLuaHandler reader_ =
        EventConnLuaHandler::Closure([this](const DataPacket::Pointer& packet) {
            read_.push_back(packet ? std::to_string(packet->GetInt(0)) : "no packet");
        });
};

TEST_F(ScriptBus, APacketBelongsToOneSend) {
    Send(1);
    bus_.SendEvent(event_);
    // This packet is never sent. Send pops again, and the reader must find the 3 in cell 0 rather
    // than the 2 left over.
    bus_.PopDataPacket()->SetInt(2);
    Send(3);
    EXPECT_EQ(read_, (Names{"1", "no packet", "3"}));
}

TEST_F(ScriptBus, ASendInsideASendLeavesTheOuterPacketAlone) {
    // Handlers run in the order of registration, so the reader is taken out and put back behind
    // the sender.
    bus_.RemoveEvent(event_, "reader", reader_);
    bus_.RegistEvent(event_, "sender",
                     EventConnLuaHandler::Closure([this](const DataPacket::Pointer& packet) {
                         // The inner send carries 2, so this condition also ends the recursion.
                         if (packet->GetInt(0) == 1) Send(2);
                     }));
    bus_.RegistEvent(event_, "reader", reader_);
    Send(1);
    // The inner send runs to its end first and notes 2. The outer one then goes on, and its packet
    // still holds 1.
    EXPECT_EQ(read_, (Names{"2", "1"}));
    EXPECT_EQ(bus_.PopDataPacket()->nNonius(), 0);
}

TEST_F(ScriptBus, AnErrorEndsTheSendAndStaysInside) {
    engine::LogCapture log;
    bus_.RemoveEvent(event_, "reader", reader_);
    bus_.RegistEvent(event_, "broken", EventConnLuaHandler::Closure([](const DataPacket::Pointer&) {
                         throw std::runtime_error("broken script handler");
                     }));
    bus_.RegistEvent(event_, "reader", reader_);
    Send(1);
    EXPECT_EQ(read_, Names{});
    EXPECT_EQ(log.Take(), Names{"broken script handler"});
    // The packet has to be used up even when a handler throws, or the next sender would find old
    // values in it.
    EXPECT_EQ(bus_.PopDataPacket()->nNonius(), 0);
}

TEST_F(ScriptBus, ACellThatIsReadAsAnotherKindIsReportedOnce) {
    engine::LogCapture log;
    const int inner = NewEvent();
    bus_.RegistEvent(event_, "misreader",
                     EventConnLuaHandler::Closure([&](const DataPacket::Pointer& packet) {
                         // A send in between, so that the wrong read after it still has to be
                         // reported under the outer event.
                         bus_.SendEvent(inner);
                         EXPECT_EQ(packet->GetLong(0), 0);
                         const DataPacket::Pointer another = packet->GetPacket(1);
                         // Neither the nested packet nor the unwritten cell 2 adds a report; both
                         // just give 0.
                         EXPECT_EQ(another->GetLong(0), 0);
                         EXPECT_EQ(packet->GetLong(2), 0) << "nobody has written it";
                     }));
    const auto another = std::make_shared<DataPacket>();
    another->SetInt(1);
    // The same wrong read happens in two sends but is reported once.
    for (int i = 0; i < 2; ++i) {
        const DataPacket::Pointer packet = bus_.PopDataPacket();
        packet->SetInt(1).SetPacket(another);
        packet->GetLong(0);  // nobody sends it yet
        bus_.SendEvent(event_);
    }
    EXPECT_EQ(log.Take(), Names{fmt::format("event {}: cell 0 was written by SetInt and is read by "
                                            "GetLong",
                                            event_)});
}

TEST_F(ScriptBus, AContainerTakesEverythingBackAtOnce) {
    const int other = NewEvent();
    EventContainerOld events("container");
    events.AddEvent(event_, reader_);
    // The container already holds this event, so its second handler is ignored and must never run.
    events.AddEvent(event_,
                    EventConnLuaHandler::Closure([](const DataPacket::Pointer&) { FAIL(); }));
    events.AddEvent(other, reader_);
    Send(1);
    // One note comes from the fixture's own reader, the other from the container.
    EXPECT_EQ(read_, (Names{"1", "1"}));
    events.HandleEvent(false);
    EXPECT_FALSE(bus_.HasEvent(event_, "container"));
    EXPECT_FALSE(bus_.HasEvent(other, "container"));
    Send(2);
    // Just the fixture's reader is left, which adds the third note.
    EXPECT_EQ(read_.size(), 3u);
}

TEST(Buses, ScriptsRegisterSendAndRemoveByTheSameFunction) {
    engine::Lua lua;
    lua.ExposeClasses("Core");
    lua.Globals()->Set("event", NewEvent());
    lua.Globals()->Set("other", NewEvent());
    // The script notes each argument and closes each call with ";", so the result shows where one
    // call ends and the next begins. The function given to RegistEvent is also the one that
    // RemoveEvent needs.
    const engine::ValueList results = lua.Run(R"(
        local got = {}
        local function note(...)
            for i = 1, select("#", ...) do got[#got + 1] = tostring((select(i, ...))) end
            got[#got + 1] = ";"
        end
        local typed = Core.EventManager.Instance
        local count = typed:Count()
        typed:RegistEvent(event, "script", note)
        note(typed:Count() - count)
        typed:SendEvent(event)
        typed:SendEvent(event, 7, 8)
        typed:SendEvent(event, 0.5)
        typed:SendEvent(event, true)
        typed:SendEvent(event, 1, 2, "text")
        typed:RemoveEvent(event, "script", note)
        typed:SendEvent(event, 9)

        local shared = Core.EventConnLua.Instance
        local function read(packet) note(packet and packet:GetInt(0)) end
        shared:RegistEvent({ event, other }, "script", read)
        shared:SendEvent(event)
        shared:PopDataPacket():SetInt(5)
        shared:SendEvent({ event, other })
        shared:RemoveEvent({ event, other }, "script", read)
        shared:SendEvent(event)
        return table.concat(got, " ")
    )",
                                              "test");
    // The leading 1 is the one registration added to Count. In the packet part, "nil" is the send
    // without a packet. The send to two events gives 5 to the first and nil to the second, as a
    // packet serves one event. Nothing follows a removal.
    EXPECT_EQ(results, engine::ValueList{"1 ; ; 7 8 ; 0.5 ; true ; 1 2 text ; nil ; 5 ; nil ;"});
}

}  // namespace
}  // namespace game
