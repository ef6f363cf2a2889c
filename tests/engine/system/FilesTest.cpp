/*
 * Checks that MakePrivateFolder creates a missing folder together with its parent, takes the
 * rights of others away from an open one, leaves a folder with the sticky bit as it is, and throws
 * where a file stands in its place.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <string>

#include "engine/system/Files.h"
#include "tests/TemporaryFolder.h"

namespace engine {
namespace {

TEST(Files, APrivateFolderIsClosedUnlessItIsShared) {
    using std::filesystem::perms;
    const TemporaryFolder folder;
    const struct {
        const char* name;
        perms before;  // none when it is missing
        perms after;
    } cases[] = {{"new/data", perms::none, perms::owner_all},
                 {"open", perms(0755), perms::owner_all},
                 {"like tmp", perms(01777), perms(01777)}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        if (c.before != perms::none) {
            std::filesystem::create_directory(folder / c.name);
            // Sets the mode exactly; what create_directory gives alone depends on the umask of the
            // process.
            std::filesystem::permissions(folder / c.name, c.before);
        }
        MakePrivateFolder(folder / c.name);
        EXPECT_EQ(std::filesystem::status(folder / c.name).permissions(), c.after);
    }
    folder.Write("file", "");
    EXPECT_THROW(MakePrivateFolder(folder / "file"), std::system_error);
}

}  // namespace
}  // namespace engine
