/*
 * Feeds scrambled and plain data to three decrypting calls and expects the plain content back.
 * Data without a complete, fitting head must come back unchanged. The samples are scrambled while
 * the tests run, so the fixture calls UseFileKey before a test body starts.
 */
#include <gtest/gtest.h>

#include "core/util/FileDecrypt.h"
#include "tests/core/Scrambled.h"

namespace game {
namespace {

class FileDecryptTest : public testing::Test {
protected:
    FileDecryptTest() { UseFileKey(); }
};

// Longer than the key, and with every length of letter.
constexpr std::u16string_view kPlain =
    u"local name = \"\u6c49\u5b57 \U0001F600 \u00e9\"\r\nreturn name";

TEST_F(FileDecryptTest, TextsComeBack) {
    const struct {
        const char* name;
        std::string given;
        std::string plain;
    } cases[] = {
        {"scrambled", ScrambledText(kPlain), engine::ToUtf8(kPlain)},
        {"scrambled, and nothing in it", ScrambledText(u""), ""},
        {"plain", "return 1", "return 1"},
        {"shorter than a head", "wuk123", "wuk123"},
        {"empty", "", ""},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        EXPECT_EQ(FileDecrypt::DecryptForChat(c.given), c.plain);
    }
}

TEST_F(FileDecryptTest, BundlesComeBack) {
    std::string plain;
    // The low bytes of the squares, which include zeros and values above 127: 12 * 12 gives 144.
    for (int i = 0; i < 3000; ++i) plain += static_cast<char>(i * i);
    const std::string own = "\x01\x80zQ";
    // The four own bytes lengthen the key and also travel in the head.
    const std::string scrambled = Masked(plain, kFileKey + own);
    // 3000 is 0x0BB8, lowest byte first. The size is given because the literal holds zeros, at
    // which a plain conversion would stop.
    const std::string length("\xB8\x0B\0\0", 4);
    // Both forms start with three letters and the four own bytes. The new one adds a length, which
    // keeps a tail out of the content. If it promises 3000 bytes and three follow, the input
    // passes through as it is.
    const struct {
        const char* name;
        std::string given;
        std::string expected;
    } cases[] = {
        {"old form", "wuk" + own + scrambled, plain},
        {"new form", "hoj" + own + length + scrambled, plain},
        {"new form, and something behind it", "hoj" + own + length + scrambled + "tail", plain},
        {"new form without content", "hoj" + own + std::string(4, '\0') + "tail", ""},
        {"plain", plain, plain},
        {"nothing but a head", "wuk" + own, "wuk" + own},
        {"nothing but a new head", "hoj" + own + length, "hoj" + own + length},
        {"cut short", "hoj" + own + length + "cut", "hoj" + own + length + "cut"},
        {"a length below zero", "hoj" + own + "\xFF\xFF\xFF\xFF" + scrambled,
         "hoj" + own + "\xFF\xFF\xFF\xFF" + scrambled},
        {"a sign alone", "wuk", "wuk"},
        {"empty", "", ""},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        EXPECT_EQ(FileDecrypt::DecryptForABBytes(c.given).View(), c.expected);
    }
}

TEST_F(FileDecryptTest, ConfigurationsArePlainUpToTheirFirstAt) {
    // The first @ ends the plain part and is kept; the later one belongs to the scrambled text.
    EXPECT_EQ(FileDecrypt::DecryptFileForByte("#\u00e9@" + ScrambledText(u"\na=1@2")),
              "#\u00e9@\na=1@2");
    EXPECT_EQ(FileDecrypt::DecryptFileForByte("#@\na=1"), "#@\na=1");
    EXPECT_EQ(FileDecrypt::DecryptFileForByte("a=1"), "a=1");
    EXPECT_EQ(FileDecrypt::DecryptFileForByte(""), "");
}

}  // namespace
}  // namespace game
