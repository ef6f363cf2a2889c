/*
 * Checks the conversion between UTF-8 and UTF-16, the trimming and the merge sort. Valid text has
 * to survive both ways, while broken text is marked with U+FFFD and the letters around it are
 * kept. The sort is also given comparisons that contradict themselves or throw.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <stdexcept>
#include <vector>

#include "engine/base/Sort.h"
#include "engine/base/Text.h"

namespace engine {
namespace {

TEST(Text, BecomesUtf16AndBack) {
    // The second row puts the last letter of each UTF-8 length beside the first of the next:
    // U+007F takes one byte and U+0080 two. The row with a NUL gives its length, as the text would
    // otherwise end there.
    const struct {
        const char* name;
        std::string_view bytes;
        std::u16string_view units;
    } cases[] = {
        {"every length", "a\u00E9\u6C49\U0001F600", u"a\u00E9\u6C49\U0001F600"},
        {"first and last of each length", "\u007F\u0080\u07FF\u0800\uFFFF\U00010000\U0010FFFF",
         u"\u007F\u0080\u07FF\u0800\uFFFF\U00010000\U0010FFFF"},
        {"a NUL is a letter", std::string_view("a\0b", 3), std::u16string_view(u"a\0b", 3)},
        {"empty", "", u""},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        EXPECT_EQ(ToUtf16(c.bytes), c.units);
        EXPECT_EQ(ToUtf8(c.units), c.bytes);
    }
}

TEST(Text, MarksWhatIsBroken) {
    // A sequence that is merely cut short gets one mark, but bytes that can't begin a valid letter
    // are marked one by one: C0 80 gives two marks and F4 90 80 80 four.
    const struct {
        const char* name;
        std::string_view bytes;
        std::u16string_view units;
    } cases[] = {
        {"a letter that is cut short", "\xE6\xB1", u"\uFFFD"},
        {"the next letter survives", "\xE6\xB1z", u"\uFFFDz"},
        {"a tail without a head", "\x80z", u"\uFFFDz"},
        {"a longer form than needed", "\xC0\x80", u"\uFFFD\uFFFD"},
        {"half a pair", "\xED\xA0\x80", u"\uFFFD\uFFFD\uFFFD"},
        {"beyond the last letter", "\xF4\x90\x80\x80", u"\uFFFD\uFFFD\uFFFD\uFFFD"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        EXPECT_EQ(ToUtf16(c.bytes), c.units);
    }
    // The halves of a surrogate pair in the wrong order and with a letter between them, so each is
    // broken on its own.
    constexpr char16_t kHalves[] = {0xDE00, u'a', 0xD83D};
    EXPECT_EQ(ToUtf8({kHalves, 3}), "\uFFFDa\uFFFD");
}

TEST(Text, IsTrimmedOfAnySpace) {
    // U+3000 and the no-break space U+00A0 count as space although they lie outside ASCII. The
    // blank inside the text stays.
    EXPECT_EQ(Trimmed(" \t\r\n a b \u3000\u00A0"), "a b");
    EXPECT_EQ(Trimmed("\u3000\u6C49\u3000"), "\u6C49");
    EXPECT_EQ(Trimmed(" \u3000 "), "");
}

TEST(MergeSort, KeepsEqualItemsInOrderAndSurvivesAnyComparison) {
    std::vector numbers = {31, 12, 22, 11, 32, 21, 13};
    // Compares the last digits alone, so 31, 11 and 21 are equal and must keep the order in which
    // they came.
    MergeSort(std::span(numbers), [](int a, int b) { return a % 10 < b % 10; });
    EXPECT_EQ(numbers, (std::vector{31, 11, 21, 12, 22, 32, 13}));

    unsigned calls = 0;
    // The answer depends on the number of calls and not on the items, so it contradicts itself.
    // The sort must still end, and without losing or doubling an item.
    const auto moody = [&](int, int) { return (++calls * 2654435761u >> 16 & 1) != 0; };
    auto shuffled = numbers;
    MergeSort(std::span(shuffled), moody);
    EXPECT_TRUE(std::ranges::is_permutation(shuffled, numbers));

    auto untouched = numbers;
    // Throws at the first comparison, and the items must then stand as they did before the call.
    const auto failing = [&](int, int) -> bool { throw std::runtime_error("script error"); };
    EXPECT_THROW(MergeSort(std::span(untouched), failing), std::runtime_error);
    EXPECT_EQ(untouched, numbers);
}

}  // namespace
}  // namespace engine
