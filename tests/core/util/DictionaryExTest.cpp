/*
 * Checks that a dictionary can be read by key and by position, with EntriesOf flattening the
 * sequence into one text so that a single comparison covers keys, values and order.
 */
#include <gtest/gtest.h>

#include <string>

#include "core/util/DictionaryEx.h"

namespace game {
namespace {

using Dictionary = DictionaryEx<int, std::string>;

std::string EntriesOf(Dictionary& dictionary) {
    std::string text;
    for (int i = 0; i < static_cast<int>(dictionary.Count()); ++i) {
        text += std::to_string(dictionary.GetKey(i)) + dictionary.GetValue(i) + " ";
    }
    return text;
}

TEST(DictionaryEx, KeepsTheOrderOfAddingUntilItIsSorted) {
    Dictionary dictionary;
    dictionary.Add(5, "e");
    dictionary.Add(1, "a");
    dictionary.Set(3, "x");
    // Key 5 exists, so its value changes in place and it stays first, while the new key 3 went to
    // the end.
    dictionary.Set(5, "E");
    dictionary.Set(3, "c");
    EXPECT_EQ(EntriesOf(dictionary), "5E 1a 3c ");
    EXPECT_THROW(dictionary.Add(1, "b"), std::invalid_argument);
    EXPECT_EQ(EntriesOf(dictionary), "5E 1a 3c ");

    // Start and count: two entries from position 1 are sorted downwards, so 5 stays in front.
    // Further down, 2 plus 2 passes the three entries and throws.
    dictionary.Sort(1, 2, std::greater<>());
    EXPECT_EQ(EntriesOf(dictionary), "5E 3c 1a ");
    dictionary.Sort();
    EXPECT_EQ(EntriesOf(dictionary), "1a 3c 5E ");
    EXPECT_THROW(dictionary.Sort(2, 2, std::less<>()), std::out_of_range);
}

TEST(DictionaryEx, EntriesGoByKeyAndByPosition) {
    Dictionary dictionary;
    for (int i = 0; i < 7; ++i) dictionary.Add(i, "");
    // From the back, so that a removal does not shift the positions still to come.
    for (int i = 6; i >= 0; i -= 2) EXPECT_TRUE(dictionary.RemoveAt(i));
    EXPECT_EQ(EntriesOf(dictionary), "1 3 5 ");

    EXPECT_TRUE(dictionary.Remove(1));
    EXPECT_FALSE(dictionary.Remove(1));
    EXPECT_EQ(dictionary.GetKey(0), 3);
    EXPECT_FALSE(dictionary.ContainsKey(1));
    for (const int outside : {-1, 2}) {
        EXPECT_FALSE(dictionary.RemoveAt(outside));
        EXPECT_EQ(dictionary.GetTryKey(outside), nullptr);
        EXPECT_EQ(dictionary.GetTryValue(outside), nullptr);
        EXPECT_THROW(dictionary.GetKey(outside), std::out_of_range);
    }
    // The brackets take a key: position 1 is filled, but key 1 is gone.
    EXPECT_THROW(dictionary[1], std::out_of_range);
    EXPECT_EQ(EntriesOf(dictionary), "3 5 ");

    dictionary.Clear();
    dictionary.Add(3, "new");
    EXPECT_EQ(EntriesOf(dictionary), "3new ");
}

}  // namespace
}  // namespace game
