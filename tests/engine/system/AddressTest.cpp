/*
 * Checks how addresses of local files, plain or inside a package, turn into paths, and which
 * relative paths count as lying below a folder. Both tests are tables of plain text, with nothing
 * read from disk.
 */
#include <gtest/gtest.h>

#include "engine/system/Address.h"

namespace engine {
namespace {

using namespace std::string_literals;

TEST(Address, EveryFormOfAnAddressResolvesToItsFile) {
    // An empty optional means the address is refused. The s suffix keeps the zero byte in the
    // text, which would otherwise end there and pass as "/a".
    const struct {
        std::string address;
        std::optional<std::string> file;
    } cases[] = {
        {"file:////data/a b%20.txt", "/data/a b%20.txt"},
        {"file:///data/a.txt", "/data/a.txt"},
        {"file:///C\\a.txt", "/C/a.txt"},
        {"file://host/a.txt", std::nullopt},
        {"file:///", std::nullopt},
        {"file:///a\0b"s, std::nullopt},
        {"jar:file:///pkg!/assets/game_config.txt", "/pkg/game_config.txt"},
        {"jar:file:///pkg!/assets/InternalRes\\Font.velt3d", "/pkg/InternalRes/Font.velt3d"},
        {"jar:file:///pkg!/assets/../secret", std::nullopt},
        {"jar:file:///pkg!/assets//etc/passwd", std::nullopt},
        {"jar:file:///pkg!/assets/", std::nullopt},
        {"jar:file:///pkg/game_config.txt", std::nullopt},
        {"http://host/a!/assets/b", std::nullopt},
        {"", std::nullopt},
    };
    for (const auto& c : cases) EXPECT_EQ(FileOfAddress(c.address), c.file) << c.address;
}

TEST(Address, OnlyPathsBelowAFolderAreInside) {
    // Dots are harmless as part of a longer name.
    for (const std::string& path : {"a"s, "a/b.txt"s, "a..b/..c"s, "./a"s, "a//b"s}) {
        EXPECT_TRUE(IsPathInside(path)) << path;
    }
    // Backslashes separate folders too, and any ".." step is refused, even in "a/../b", which
    // would end up inside again.
    for (const std::string& path :
         {""s, "/a"s, "\\a"s, ".."s, "a/../b"s, "a\\..\\..\\b"s, "a/.."s, "."s, "./"s, "a\0b"s}) {
        EXPECT_FALSE(IsPathInside(path)) << path;
    }
}

}  // namespace
}  // namespace engine
