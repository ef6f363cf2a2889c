/*
 * Runs the file helpers against real files in a temporary folder that belongs to the fixture, so
 * that a test starts with a new one. The cases separate what is reported by a return value from
 * what throws.
 */
#include <gtest/gtest.h>

#include <system_error>

#include "core/util/QFileUtils.h"
#include "tests/TemporaryFolder.h"

namespace game {
namespace {

class QFileUtilsTest : public testing::Test {
protected:
    TemporaryFolder folder_;
};

TEST_F(QFileUtilsTest, WriteBytesOnlyReplacesExistingFiles) {
    const std::string file = folder_ / "file";
    EXPECT_FALSE(QFileUtils::WriteBytes(file, "new"));
    EXPECT_FALSE(QFileUtils::Exists(file));
    // A missing file is an empty optional for ReadBinary but an exception for GetByteFromPath.
    EXPECT_EQ(QFileUtils::ReadBinary(file), std::nullopt);
    EXPECT_THROW(QFileUtils::GetByteFromPath(file), std::runtime_error);

    EXPECT_TRUE(QFileUtils::CreateFile(file));
    EXPECT_EQ(QFileUtils::ReadBinary(file).value().View(), "");
    EXPECT_TRUE(QFileUtils::WriteBytes(file, "ten letters"));
    // Shorter than the text before it, so leftovers would show, and with a zero byte that must not
    // end the content.
    EXPECT_TRUE(QFileUtils::WriteBytes(file, std::string_view("a\0b", 3)));
    EXPECT_TRUE(QFileUtils::CreateFile(file));  // leaves it alone
    EXPECT_EQ(QFileUtils::GetByteFromPath(file).View(), std::string_view("a\0b", 3));

    EXPECT_TRUE(QFileUtils::DeleteFile(file));
    EXPECT_FALSE(QFileUtils::DeleteFile(file));
}

TEST_F(QFileUtilsTest, OnlyFilesAreFiles) {
    EXPECT_FALSE(QFileUtils::Exists(""));
    EXPECT_FALSE(QFileUtils::Exists("  "));
    EXPECT_FALSE(QFileUtils::Exists(folder_.Path()));
    EXPECT_FALSE(QFileUtils::DeleteFile(folder_.Path()));
    EXPECT_THROW(QFileUtils::CreateFile(folder_.Path()), std::system_error);
    // Missing parent folders are not created for a file, unlike for CreateDir below.
    EXPECT_THROW(QFileUtils::CreateFile(folder_ / "missing/file"), std::system_error);
}

TEST_F(QFileUtilsTest, NonEmptyFoldersAreDeletedOnlyOnRequest) {
    const std::string dir = folder_ / "a";
    EXPECT_FALSE(QFileUtils::DeleteDir(dir, true));
    EXPECT_TRUE(QFileUtils::CreateDir(dir + "/b/c"));
    // A folder that already exists counts as success.
    EXPECT_TRUE(QFileUtils::CreateDir(dir + "/b/c"));
    EXPECT_TRUE(QFileUtils::DeleteDir(dir + "/b/c", false));
    folder_.Write("a/b/file", "text");
    EXPECT_FALSE(QFileUtils::DeleteDir(dir, false));
    // The refusal must come before anything inside has been deleted.
    EXPECT_EQ(folder_.Read("a/b/file"), "text");
    EXPECT_TRUE(QFileUtils::DeleteDir(dir, true));
    EXPECT_FALSE(QFileUtils::ExistsDir(dir));
}

}  // namespace
}  // namespace game
