/*
 * Checks how a byte stream is cut into message frames. Cut plays the receiving socket: it copies a
 * piece into the reader's Room, reports its size with Take, and collects the packets that became
 * complete. The frames must be the same however the stream is split, and a header that cannot be
 * right must throw.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/ByteReader.h"
#include "net/messages/MessageFields.h"
#include "net/socket/FrameReader.h"

namespace game {
namespace {

using std::string_literals::operator""s;

/// Feeds bytes in pieces and gives the frames back as they came out.
std::vector<std::string> Cut(std::string_view bytes, std::size_t piece) {
    FrameReader reader;
    std::vector<std::shared_ptr<MsgPacket>> packets;
    while (!bytes.empty()) {
        // A piece may not exceed the room on offer, which changes as the reader fills. Room must
        // never be empty here, or the loop would not advance.
        const std::string_view part = bytes.substr(0, std::min(piece, reader.Room().size()));
        std::ranges::copy(part, reader.Room().begin());
        reader.Take(part.size(), packets);
        bytes.remove_prefix(part.size());
    }
    std::vector<std::string> frames;
    for (const auto& packet : packets) {
        // The bytes are copied before Clear gives the packet up for other use.
        frames.emplace_back(packet->Bytes());
        packet->Clear();
    }
    return frames;
}

TEST(FrameReader, FindsTheFramesWhereverTheStreamIsSplit) {
    // A long header: the length 0x10 counts all 16 bytes, the eight in front included.
    const std::string sealed = "\x1B\x14\xAA\xBB\xCC\xDD\x10\0\x04\x0D\0\x10\0\0ab"s;
    std::vector<std::string> sent;
    std::string stream;
    for (int i = 0; i < 100; ++i) {
        MsgPacket plain;
        plain.PushBegin(MC_Scene, 13);
        // The longest frames there are lie among them.
        plain.PushString(std::string(i % 10 == 9 ? 32759u : static_cast<unsigned>(i), 'x'));
        plain.UpdateLen();
        sent.emplace_back(plain.Bytes());
        sent.push_back(sealed);
        // sealed was pushed last, so the plain frame is the one before it.
        stream += sent[sent.size() - 2] + sealed;
    }
    for (const std::size_t piece : {1u, 7u, 6000u, 65535u}) {
        SCOPED_TRACE(piece);
        EXPECT_EQ(Cut(stream, piece), sent);
    }
}

TEST(FrameReader, RejectsInvalidFrames) {
    const struct {
        const char* name;
        std::string bytes;
    } cases[] = {
        {"wrong first byte", "\x30\x01\x32\0\x06\0"s},
        {"half of a long header's mark", "\x1B\x15\0\0\0\0\x0E\0"s},
        {"shorter than its header", "\x2F\x01\x32\0\x05\0"s},
        {"shorter than its long header", "\x1B\x14\0\0\0\0\x0D\0"s},
        {"negative length", "\x2F\x01\x32\0\xFF\xFF"s},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        EXPECT_THROW(Cut(c.bytes, 1), engine::DataError);
        // Five bytes are less than the shortest header, so even a wrong first byte brings neither
        // a frame nor an error yet.
        EXPECT_EQ(Cut(c.bytes.substr(0, 5), 5), std::vector<std::string>{});
    }
}

}  // namespace
}  // namespace game
