/*
 * Checks that an upcall without a function is listed by name and throws when called, and that
 * giving it one takes it off the list.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "core/Upcall.h"
#include "tests/support/ScopedUpcall.h"

namespace game {
namespace {

Upcall<int(int)> twice{"Test::twice"};

TEST(Upcall, OneThatIsNotSetIsListedAndThrows) {
    const auto isListed = [] { return std::ranges::count(UpcallBase::Unset(), "Test::twice") > 0; };
    EXPECT_TRUE(isListed());
    EXPECT_THROW(twice(4), std::logic_error);
    const ScopedUpcall set(twice, [](int number) { return 2 * number; });
    EXPECT_FALSE(isListed());
    EXPECT_EQ(twice(4), 8);
}

}  // namespace
}  // namespace game
