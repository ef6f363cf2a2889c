/*
 * Checks that ParseJson keeps the order of keys and the kind of each number, and that bad text
 * raises BadValue.
 */
#include <gtest/gtest.h>

#include "engine/base/Json.h"

namespace engine {
namespace {

TEST(Json, KeepsOrderAndKinds) {
    const Value parsed = ParseJson(
        R"({"z": 1, "a": [-2, 2.0, 9007199254740993, 18446744073709551615], "m": {"t": "\u00e9"}, "n": null})");
    const auto& map = **parsed.If<std::shared_ptr<const ValueMap>>();
    ASSERT_EQ(map.size(), 4u);
    EXPECT_EQ(map[0], (std::pair<std::string, Value>("z", ScriptNumber::Whole(1))));
    EXPECT_EQ(map[1].first, "a");
    const ValueList& numbers = **map[1].second.If<Args>();
    EXPECT_EQ(numbers[0], Value(ScriptNumber::Whole(-2)));
    EXPECT_FALSE(numbers[1].If<ScriptNumber>()->isWhole);
    // This is 2^53 + 1, which a double cannot hold, so it must have been kept as an integer.
    EXPECT_EQ(numbers[2].Number<std::int64_t>(), 9007199254740993);
    // 2^64 - 1 is too large for a signed 64-bit integer and is read back as a double.
    EXPECT_EQ(numbers[3].Number<double>(), 18446744073709551615.0);
    EXPECT_EQ((**map[2].second.If<std::shared_ptr<const ValueMap>>())[0].second, Value("é"));
    EXPECT_TRUE(map[3].second.IsNull());
}

TEST(Json, FaultsComeWithTheirPlace) {
    const struct {
        std::string text;
        const char* message;
    } cases[] = {
        {"[1,\n 2,\n x]", "line 3, column 2: "},
        {"{\"a\": 1,}", "line 1, column 9: "},
        {"", "line 1, column 1: "},
        {"1e999", "number overflow"},
        {std::string(100000, '['), "nested too deeply"},
    };
    for (const auto& c : cases) {
        try {
            ParseJson(c.text);
            ADD_FAILURE() << c.text;
        } catch (const BadValue& e) {
            EXPECT_TRUE(std::string_view(e.what()).starts_with(c.message)) << e.what();
        }
    }
}

}  // namespace
}  // namespace engine
