/*
 * Reads a stored archive entry by entry and unpacks it, then damages copies of it and expects a
 * particular error for each. ReadEntry takes a name and the packed bytes from a shared reader and
 * moves it on, so entries have to be read in order. Unzip then works on the packed bytes alone.
 */
#include <gtest/gtest.h>

#include "core/util/StreamZip.h"
#include "engine/system/Files.h"

namespace game {
namespace {

// Written by another encoder: "Test\one.velt3d" with 1000 times "hello ", and an empty file with a
// name of 155 bytes.
std::string Archive() { return std::string(engine::ReadFile("tests/fuzz/archives/two")->View()); }

TEST(StreamZip, ReadsAllEntriesOfAnArchive) {
    const std::string archive = Archive();
    engine::ByteReader reader(archive);
    const StreamZip::Entry first = StreamZip::ReadEntry(reader);
    // The archive holds a backslash, which reading turns into a slash.
    EXPECT_EQ(first.name, "Test/one.velt3d");
    const std::string bytes = StreamZip::Unzip(first.packed);
    EXPECT_EQ(bytes.size(), 6000u);
    EXPECT_TRUE(bytes.ends_with("hello hello "));
    const StreamZip::Entry second = StreamZip::ReadEntry(reader);
    EXPECT_EQ(second.name.size(), 155u);
    EXPECT_EQ(StreamZip::Unzip(second.packed), "");
    // Nothing may be left over, or an entry was read with a wrong length.
    EXPECT_EQ(reader.Left(), 0u);
}

TEST(StreamZip, RefusesWhatIsDamagedOrAsksForTooMuch) {
    // One byte for the length of the name and its 15 letters make 16; the packed length takes four
    // more, so the stream starts at 20.
    constexpr std::size_t kLength = 16, kStream = 20;  // offsets in the first entry
    // A length of 4 or 8 cuts the stream inside its 13-byte header, and 20 cuts it behind that. In
    // the header, the dictionary size fills bytes 1 to 4 and the unpacked size bytes 5 to 12,
    // lowest first, so a 1 at byte 9 asks for over 4 GiB.
    const struct {
        std::size_t at;
        std::string_view bytes;
        const char* error;
    } cases[] = {
        {1, "../", "a path in the archive leads out of its folder"},
        {1, "/", "a path in the archive leads out of its folder"},
        {0, "\xFF\xFF\xFF\xFF\xFF", "the length of a text takes more than five bytes"},
        {kLength, "\xFF\xFF\xFF\xFF", "the data ends too early"},
        {kLength, "\x04", "input .lzma is too short"},
        {kLength, "\x08", "Can't Read 1"},
        {kLength, "\x14", "the .lzma stream is damaged"},
        {kStream + 4, "\x40", "the .lzma stream is damaged"},  // a dictionary of 1 GiB
        {kStream + 7, "\x01", "the .lzma stream is damaged"},  // more bytes than it holds
        {kStream + 9, "\x01", "the .lzma stream is too large"},
    };
    for (const auto& c : cases) {
        // A fresh copy for each case, with as many bytes put in as taken out, so the other offsets
        // stay valid.
        const std::string archive = Archive().replace(c.at, c.bytes.size(), c.bytes);
        try {
            engine::ByteReader reader(archive);
            StreamZip::Unzip(StreamZip::ReadEntry(reader).packed);
            ADD_FAILURE() << "accepted instead of: " << c.error;
        } catch (const engine::DataError& e) {
            // Comparing the text makes sure that the intended check refused the data and not some
            // other one.
            EXPECT_STREQ(e.what(), c.error);
        }
    }
}

}  // namespace
}  // namespace game
