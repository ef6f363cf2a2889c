/*
 * Checks the byte layout of packets, the growth of their buffer, the pool that lends them and the
 * names made for messages. Field cases push values into a tiny packet, compare the payload, then
 * pass the frame through Deliver and pop the same values. The pool is one instance shared by the
 * process, so its test uses sizes that other tests do not reach.
 */
#include <gtest/gtest.h>

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Log.h"
#include "net/messages/MsgName.h"
#include "net/messages/MsgPacket.h"
#include "net/messages/MsgPacketMgr.h"

namespace game {
namespace {

using Bytes = std::vector<std::uint8_t>;

Bytes PayloadOf(const MsgPacket& packet) {
    return {packet.Payload().begin(), packet.Payload().end()};
}

/// As the receive thread hands it over, in a buffer that held a longer message before.
MsgPacket Deliver(const MsgPacket& sent) {
    MsgPacket received(1);
    // The 200 stale bytes make reads past the frame visible: a four-byte pop from the one-byte
    // payload 7 would give 0x78787807 instead of the expected 0.
    received.CopyData(std::string(200, 'x'), false);
    received.Clear();
    received.CopyData(sent.Bytes(), false);
    received.BeginReadData();
    return received;
}

TEST(MsgPacket, FieldsSurviveTheWire) {
    const struct {
        const char* name;
        void (*push)(MsgPacket&);
        Bytes wire;
        void (*check)(MsgPacket&);
    } cases[] = {
        {"numbers",
         [](MsgPacket& p) {
             // -2 and 65534 share the bytes FE FF, so the type of the pop decides the value. 1LL
             // << 40 sets just the sixth of its eight bytes, which shows the low byte first.
             p.PushByte(200);
             p.PushShort(-2);
             p.PushUShort(65534);
             p.PushInt(-3);
             p.PushInt64(1LL << 40);
             p.PushFloat(1.5f);
         },
         {200, 0xFE, 0xFF, 0xFE, 0xFF, 0xFD, 0xFF, 0xFF, 0xFF, 0,   0,
          0,   0,    0,    1,    0,    0,    0,    0,    0xC0, 0x3F},
         [](MsgPacket& p) {
             EXPECT_EQ(p.PopByte(), 200);
             EXPECT_EQ(p.PopShort(), -2);
             EXPECT_EQ(p.PopUShort(), 65534);
             EXPECT_EQ(p.PopInt(), -3);
             EXPECT_EQ(p.PopInt64(), 1LL << 40);
             EXPECT_EQ(p.PopFloat(), 1.5f);
         }},
        {"string counts bytes, not letters",
         [](MsgPacket& p) { p.PushString("é"); },
         {2, 0, 0xC3, 0xA9},
         [](MsgPacket& p) { EXPECT_EQ(p.PopString(), "é"); }},
        {"empty string is not none",
         [](MsgPacket& p) { p.PushString(""); },
         {0, 0},
         [](MsgPacket& p) { EXPECT_EQ(p.PopString(), ""); }},
        {"count beyond the frame",
         [](MsgPacket& p) { p.PushUShort(100); },
         {100, 0},
         [](MsgPacket& p) { EXPECT_EQ(p.PopString(), std::nullopt); }},
        {"number cut by the end of the frame, and all after it",
         [](MsgPacket& p) { p.PushByte(7); },
         {7},
         [](MsgPacket& p) {
             // The byte 7 has not been used when PopInt finds too little, yet PopByte gives 0 as
             // well: after one short read the rest of the frame yields nothing.
             EXPECT_EQ(p.PopInt(), 0);
             EXPECT_EQ(p.PopByte(), 0);
         }},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        MsgPacket sent(1);  // one byte, so every push also has to grow the buffer
        sent.PushBegin(Msg::MC_Scene, 13);
        c.push(sent);
        EXPECT_EQ(PayloadOf(sent), c.wire);

        MsgPacket received = Deliver(sent);
        c.check(received);
    }
}

TEST(MsgPacket, DoublesItsBufferWhenTheLastByteIsReached) {
    MsgPacket packet(8);
    packet.PushBegin(MC_Login, 50);
    packet.PushByte(1);
    EXPECT_EQ(packet.Length(), 8);
    // Asking for the index is what grows the buffer. Six header bytes and one payload byte reach
    // index 7, the last of 8, so Length is 8 before this call and 16 after it; the order of these
    // checks matters.
    EXPECT_EQ(packet.BufIndex(), 7);
    EXPECT_EQ(packet.Length(), 16);
}

TEST(MsgPacket, AFrameTooLongForItsLengthFieldIsNotSent) {
    engine::LogCapture log;
    const auto packet = MsgPacketMgr::Instance().GetMsgPacket(MsgDef::Default);
    packet->PushBegin(MC_Scene, 13);
    packet->PushString(std::string(70000, 'x'));
    packet->SendMessage();
    const auto lines = log.Take();
    ASSERT_EQ(lines.size(), 1u);
    // 70000 characters, two bytes of string length and six of header make 70008, more than a
    // two-byte length can hold.
    EXPECT_EQ(lines[0], "Msg(4:13) is too long to be sent: 70008 bytes");
    // The packet is given up even though nothing was sent, so a caller must not go on using it
    // after SendMessage.
    EXPECT_FALSE(packet->IsUsed);
}

TEST(MsgPacketMgr, LendsTheOldestPacketThatFits) {
    // Larger than what other tests leave behind.
    MsgPacketMgr& pool = MsgPacketMgr::Instance();
    const auto small = pool.GetMsgPacket(400000);
    const auto large = pool.GetMsgPacket(600000);
    const auto medium = pool.GetMsgPacket(500000);
    EXPECT_NE(small, large);
    // The order of return differs from the order of creation, and small comes back twice, to show
    // that neither decides who is lent next.
    for (const auto& packet : {medium, large, small, small}) pool.PopMsgPacket(*packet);
    // Small is too short for 450000. Large was made before medium, so it goes first although
    // medium came back earlier and fits more closely.
    EXPECT_EQ(pool.GetMsgPacket(450000), large);
    EXPECT_EQ(pool.GetMsgPacket(450000), medium);
    // With large and medium lent again nothing fits, so a new packet of exactly the wanted length
    // is made.
    const auto made = pool.GetMsgPacket(450000);
    EXPECT_EQ(made->Length(), 450000);
    EXPECT_EQ(pool.GetMsgPacket(350000), small);

    // Dropped while it is lent: nobody gets it any more.
    for (int i = 0; i < MsgPacketMgr::SaveCount; ++i) pool.GetMsgPacket(700000);
    pool.Release();
    // Using and clearing the dropped packet must still work for its holder, but must not put it
    // back among those on offer.
    made->PushBegin(MC_Scene, 1);
    made->Clear();
    EXPECT_NE(pool.GetMsgPacket(450000), made);
}

TEST(MsgName, IsMadeOfTheNumbers) {
    EXPECT_EQ(MsgName::Instance().getName(4, 13), "Msg(4:13");
    // Registering a name changes nothing: getName goes on building its text from the two numbers.
    MsgName::Instance().registerMsg(4, 13, "later");
    EXPECT_EQ(MsgName::Instance().getName(4, 13), "Msg(4:13");
}

}  // namespace
}  // namespace game
