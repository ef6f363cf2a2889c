/*
 * Checks how message structs turn into payload bytes and back, and how received messages are
 * written as log text. PayloadOf pushes a struct into a packet and returns the bytes behind the
 * header; Received wraps such bytes in a packet ready for Pop or MessageText. Most tests send the
 * output of one into the other, while the malformed payloads are spelled out by hand.
 */
#include <gtest/gtest.h>

#include <string>
#include <string_view>

#include "net/messages/CrossMessages.h"
#include "net/messages/LoginMessages.h"
#include "net/messages/MessageFields.h"
#include "net/messages/MessageText.h"
#include "net/messages/SceneMessages.h"

namespace game {
namespace {

using std::string_literals::operator""s;

/// A received message with this payload.
template <class Message>
MsgPacket Received(std::string_view payload) {
    MsgPacket packet;
    // The six header bytes hold a mark and zeros, so category and id are set by hand below.
    // BeginReadData comes last, so that the first pop reads the payload.
    packet.CopyData("\x2F\0\0\0\0\0"s + std::string(payload), false);
    packet.msgCate = Message::Category;
    packet.msgID = Message::Id;
    packet.BeginReadData();
    return packet;
}

template <class Message>
std::string PayloadOf(const Message& message) {
    MsgPacket packet;
    packet.PushBegin(Message::Category, Message::Id);
    Push(packet, message);
    return std::string(packet.Payload());
}

TEST(Messages, HaveTheirFieldsInOrder) {
    // Low bytes come first: eid 7, a list count of 1, then type 3 and the text length 2 before
    // "ab".
    const std::string one = "\x07\0\x01\0\x03\0\x02\0ab"s;
    EXPECT_EQ(PayloadOf(MsgMeetEntityExStrNotify{.eid = 7, .exstr = {{.type = 3, .data = "ab"}}}),
              one);
    // An empty list still writes its two-byte count, so four bytes remain.
    EXPECT_EQ(PayloadOf(MsgMeetEntityExStrNotify{.eid = 7}), "\x07\0\0\0"s);
    MsgPacket packet = Received<MsgMeetEntityExStrNotify>(one);
    const auto read = Pop<MsgMeetEntityExStrNotify>(packet);
    EXPECT_EQ(read.eid, 7);
    ASSERT_EQ(read.exstr.size(), 1u);
    EXPECT_EQ(read.exstr[0].data, "ab");
}

TEST(Messages, ATextFollowsEachListedCharacter) {
    MsgEnterServerResponse sent{.errcode = 5};
    for (const char* name : {"Ann", "Bo"}) {
        sent.PlayerList.emplace_back().PlayerName = name;
        sent.PlayerList.back().text = "dropped";
    }
    MsgPacket packet = Received<MsgEnterServerResponse>(PayloadOf(sent));
    const auto read = Pop<MsgEnterServerResponse>(packet);
    ASSERT_EQ(read.PlayerList.size(), 2u);
    EXPECT_EQ(read.PlayerList[1].PlayerName, "Bo");
    // Nothing left over means that reading took exactly the bytes that writing made; a field
    // handled on one side alone would shift the second character.
    EXPECT_EQ(packet.Left(), 0u);
}

TEST(Messages, ANestedFrameIsKeptWhole) {
    MsgCrossPackChatMsg sent;
    sent.buffer.PushBegin(MC_Player, 280);
    sent.buffer.PushInt(77);
    MsgPacket packet = Received<MsgCrossPackChatMsg>(PayloadOf(sent));
    auto read = Pop<MsgCrossPackChatMsg>(packet);
    // The inner packet has a header of its own, which must be skipped before its first field can
    // be read.
    read.buffer.BeginReadData();
    EXPECT_EQ(read.buffer.PopInt(), 77);
}

TEST(Messages, AListEndsWithItsFrame) {
    // The count is signed and is not believed beyond the payload: 0x7FFF announces 32767 elements
    // but one is there, 0xFFFF is -1 and gives none. With a count of 2 and a single byte for the
    // second element, that element is still listed.
    const struct {
        const char* name;
        std::string payload;
        std::size_t count;
    } cases[] = {
        {"more than there is", "\x07\0\xFF\x7F\x03\0\x02\0ab"s, 1},
        {"below nothing", "\x07\0\xFF\xFF\x03\0\x02\0ab"s, 0},
        {"cut in an element", "\x07\0\x02\0\x03\0\x02\0ab\x01"s, 2},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        MsgPacket packet = Received<MsgMeetEntityExStrNotify>(c.payload);
        EXPECT_EQ(Pop<MsgMeetEntityExStrNotify>(packet).exstr.size(), c.count);
    }
}

TEST(Messages, SecretsStayOutOfLogs) {
    const MsgPacket login = Received<MsgEnterServerRequest>(
        PayloadOf(MsgEnterServerRequest{.fullChannelId = "x", .aid = 12, .token = 987654}));
    EXPECT_EQ(MessageText(login),
              "MsgEnterServerRequest fullChannelId=\"x\" aid=12 channelId=0 platformId=0 "
              "deviceId=\"\" token=(secret)");
    // The count says 2 but the payload ends after the first element, so the text shows that one
    // whole and stops at the second one's first field.
    EXPECT_EQ(
        MessageText(Received<MsgMeetEntityExStrNotify>("\x07\0\x02\0\x03\0\x02\0ab"s)),
        "MsgMeetEntityExStrNotify eid=7 exstr=[{type=3 data=\"ab\"}, {type=... ends too early");
}

}  // namespace
}  // namespace game
