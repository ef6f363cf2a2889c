/*
 * Runs single connections, without the manager above them, against a local server process or a
 * name server that does not answer. The tests announce with Expect how many bytes they wait for,
 * call Settle until these have come, and take frames with Next, clearing those they use up. They
 * check that closing leaves no thread or descriptor behind, that a flood is held back, and that
 * closing never waits for a name lookup.
 */
#include <gtest/gtest.h>

#include <cstdint>
#include <filesystem>
#include <string>
#include <thread>

#include "engine/base/Log.h"
#include "engine/system/WebRequest.h"
#include "net/socket/Connection.h"
#include "tests/NoThreads.h"
#include "tests/net/HangingNames.h"
#include "tests/net/ServerProcess.h"

namespace game {
namespace {

// Linux lists one entry per thread in /proc/self/task and one per open descriptor in
// /proc/self/fd. The iterator's own descriptor is counted too, but equally in both measurements.
std::ptrdiff_t CountEntries(const char* folder) {
    const std::filesystem::directory_iterator entries(folder);
    return std::distance(begin(entries), end(entries));
}

TEST(Connection, AThousandLeaveNothingBehind) {
    ServerProcess server;
    const std::uint16_t port = server.Port("game");
    {
        Connection first("127.0.0.1", port);  // a sanitizer adds its own thread to it
        while (!first.Settle()) continue;
    }
    const auto threads = CountEntries("/proc/self/task");
    const auto files = CountEntries("/proc/self/fd");
    for (int i = 0; i < 1000; ++i) {
        Connection connection("127.0.0.1", port);
        if (i % 2 == 0) continue;  // closed while it may still connect
        // The greeting is 14 bytes long, so after this wait Next must have a frame.
        connection.Expect(14, false);
        for (int tries = 0; tries < 100 && !connection.Settle(); ++tries) {
        }
        const auto greeting = connection.Next();
        ASSERT_NE(greeting, nullptr);
        greeting->Clear();
        // The length is given because the frame contains zero bytes, at which a plain C string
        // would end.
        connection.Send({"\x2F\x01\x32\0\x06\0", 6});  // closed with the answer on its way
    }
    // A name's lookup is left to its thread.
    for (int tries = 0; tries < 1000 && CountEntries("/proc/self/task") > threads; ++tries)
        std::this_thread::yield();
    EXPECT_EQ(CountEntries("/proc/self/task"), threads);
    EXPECT_EQ(CountEntries("/proc/self/fd"), files);
}

/// Waits for so many bytes, or until the connection stops reading.
void Await(Connection& connection, std::uint64_t bytes) {
    // The number is a total since the connection began, not an addition to what has come before.
    connection.Expect(bytes, false);
    for (int tries = 0; tries < 100 && !connection.Settle(); ++tries) {
    }
}

TEST(Connection, AFloodWaitsInTheSocketAndNothingOfItIsLost) {
    constexpr std::uint64_t kGreeting = 14;
    constexpr int kFrames = 200'000;
    // 14 + 200,000 * 6 = 1,200,014 bytes.
    constexpr std::uint64_t kAll = kGreeting + kFrames * 6;
    ServerProcess server;
    Connection connection("127.0.0.1", server.Port("game"));
    Await(connection, kGreeting);
    server.Ask("send " + std::to_string(kFrames) + " MsgPong");
    Await(connection, kAll);
    // No frame has been taken yet, so the connection must have stopped reading well before the
    // end; the rest waits in the socket.
    EXPECT_LT(connection.Received(), kAll / 2);

    int taken = 0;
    // Taking frames makes room for further reading, so waiting and taking alternate until the
    // greeting and all 200,000 pongs are out. The limit of rounds keeps a lost frame from hanging
    // the test.
    for (int round = 0; round < 100 && taken <= kFrames; ++round) {
        Await(connection, kAll);
        for (; const auto frame = connection.Next(); ++taken) frame->Clear();
    }
    EXPECT_EQ(taken, 1 + kFrames);

    server.Ask("send " + std::to_string(kFrames) + " MsgPong");
    Await(connection, 2 * kAll);  // and a full connection still closes
}

TEST(Connection, FramesBeforeGarbageAreDelivered) {
    ServerProcess server;
    Connection connection("127.0.0.1", server.Port("game"));
    Await(connection, 14);
    connection.Next()->Clear();
    // The first six bytes form a complete frame of length 6; the FF bytes behind it cannot begin
    // one.
    server.Ask("garbage 2F010E000600FFFFFFFFFFFF");
    // So many bytes never come; the wait ends because the connection stops reading.
    Await(connection, 1000);
    EXPECT_EQ(connection.GetState(), Connection::State::Lost);
    EXPECT_NE(connection.Next(), nullptr);
}

TEST(Connection, AnUnresponsiveNameServerBlocksNothing) {
    const HangingNames silence;
    {
        const Connection given("game.silent", 1);
        while (HangingNames::Waiting() < 1) std::this_thread::yield();
        EXPECT_EQ(given.GetState(), Connection::State::Connecting);
    }
    // Leaving the block destroyed the connection, yet its lookup still hangs, so the destructor
    // did not wait for it.
    EXPECT_EQ(HangingNames::Waiting(), 1) << "closed while the lookup goes on";

    // The same for a web request that is given up.
    const auto request = engine::WebRequest::Start(engine::WebCall::Get("http://web.silent/"));
    while (HangingNames::Waiting() < 2) engine::WebRequest::RunFrame();
    request->Cancel();
    // One frame after Cancel the request is done, though its lookup is still waiting beside the
    // first one.
    engine::WebRequest::RunFrame();
    EXPECT_TRUE(request->IsDone());
    EXPECT_EQ(HangingNames::Waiting(), 2);
}

TEST(Connection, IsRefusedWhenNoThreadCanStart) {
    const NoThreads none;
    engine::LogCapture log;
    // The failure to start a thread shows as a state and one log line; the constructor does not
    // throw.
    EXPECT_EQ(Connection("127.0.0.1", 1).GetState(), Connection::State::Refused);
    EXPECT_EQ(log.Take().size(), 1u);
}

}  // namespace
}  // namespace game
