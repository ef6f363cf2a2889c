#include <gtest/gtest.h>

#include <cstdint>
#include <filesystem>
#include <string>

#include "net/socket/Connection.h"
#include "tests/net/ServerProcess.h"

namespace game {
namespace {

std::ptrdiff_t CountEntries(const char* folder) {
    const std::filesystem::directory_iterator entries(folder);
    return std::distance(begin(entries), end(entries));
}

TEST(Connection, AThousandLeaveNothingBehind) {
    ServerProcess server;
    const std::uint16_t port = server.Port("game");
    Connection("127.0.0.1", port);  // a sanitizer adds its own thread to the first one
    const auto threads = CountEntries("/proc/self/task");
    const auto files = CountEntries("/proc/self/fd");
    for (int i = 0; i < 1000; ++i) {
        Connection connection("127.0.0.1", port);
        if (i % 2 == 0) continue;  // closed while it may still connect
        connection.Expect(14, false);
        for (int tries = 0; tries < 100 && !connection.Settle(); ++tries) {
        }
        const auto greeting = connection.Next();
        ASSERT_NE(greeting, nullptr);
        greeting->Clear();
        connection.Send({"\x2F\x01\x32\0\x06\0", 6});  // closed with the answer on its way
    }
    EXPECT_EQ(CountEntries("/proc/self/task"), threads);
    EXPECT_EQ(CountEntries("/proc/self/fd"), files);
}

}  // namespace
}  // namespace game
