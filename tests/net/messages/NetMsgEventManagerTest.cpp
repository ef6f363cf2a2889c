/*
 * Checks registering, calling and removing message handlers, and what happens when one throws.
 * Each handler adds its letter to called_, and Send dispatches an empty packet, then returns and
 * empties that text, so the letters show who was called and in which order. The manager is shared
 * by the process, hence the private category and the removal in the destructor.
 */
#include <gtest/gtest.h>

#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Log.h"
#include "net/messages/NetMsgEventManager.h"

namespace game {
namespace {

constexpr std::uint8_t kCategory = 99;  // nobody else's

class Handlers : public testing::Test {
protected:
    // The closures hold this, so none may stay registered after the fixture is gone. Some tests
    // never register B or C, so removing an absent handler must do nothing.
    ~Handlers() override {
        events_.RemoveEvent(kCategory, "A", a_);
        events_.RemoveEvent(kCategory, "B", b_);
        events_.RemoveEvent(kCategory, "C", failing_);
    }

    NetMsgEventHandler Note(const std::string& name) {
        return NetMsgEventHandler::Closure([this, name](MsgPacket&) { called_ += name; });
    }
    std::string Send() {
        MsgPacket packet;
        events_.SendEvent(kCategory, packet);
        return std::exchange(called_, {});
    }

    NetMsgEventManager& events_ = NetMsgEventManager::Instance();
    std::string called_;
    NetMsgEventHandler a_ = Note("a");
    NetMsgEventHandler b_ = Note("b");
    NetMsgEventHandler failing_ = NetMsgEventHandler::Closure([this](MsgPacket&) {
        // Removal comes before the throw, so the manager has to cope with its handlers changing
        // during a dispatch.
        events_.RemoveEvent(kCategory, "C", failing_);
        throw std::runtime_error("broken handler");
    });
};

TEST_F(Handlers, AnOwnerHasOneForEachCategory) {
    events_.RegistEvent(kCategory, "A", a_);
    events_.RegistEvent(kCategory, "A", b_);  // too many
    EXPECT_EQ(Send(), "a");
    events_.RegistEvent(kCategory, "B", b_);
    events_.RemoveEvent(kCategory, "C", a_);  // not hers
    EXPECT_EQ(Send(), "ab");
    events_.RemoveEvent(kCategory, "A", a_);
    // The owner stays known after its last handler is removed; HasEvent is what tells whether one
    // is left.
    EXPECT_TRUE(events_.HasClass("A"));
    EXPECT_FALSE(events_.HasEvent(kCategory, "A"));
    EXPECT_EQ(Send(), "b");
}

TEST_F(Handlers, OneThatThrowsEndsItsMessageOnly) {
    events_.RegistEvent(kCategory, "A", a_);
    events_.RegistEvent(kCategory, "C", failing_);
    events_.RegistEvent(kCategory, "B", b_);
    engine::LogCapture log;
    // A ran before the failure, B comes after it and misses this message; the exception ends up in
    // the log, not at the caller of SendEvent.
    EXPECT_EQ(Send(), "a");
    EXPECT_EQ(log.Take(), std::vector<std::string>{
                              "服务器消息报错:msgtype=99, msgid=0,Exception=broken handler"});
    EXPECT_EQ(Send(), "ab");  // it had removed itself
}

}  // namespace
}  // namespace game
