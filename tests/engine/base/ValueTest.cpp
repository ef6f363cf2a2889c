#include <gtest/gtest.h>

#include <limits>

#include "engine/base/Value.h"
#include "engine/lua/Describe.h"

namespace engine {
namespace {

enum class Fruit { Apple = 1, Pear = 2 };
enum class Tool { Saw = 1 };

template <class T>
std::optional<T> Read(const Value& value) {
    try {
        return value.Number<T>();
    } catch (const BadValue&) {
        return std::nullopt;
    }
}

TEST(Value, BoxedNumbersKeepTheirKind) {
    const Value small = std::int16_t{5};
    EXPECT_EQ(Read<std::int16_t>(small), 5);
    EXPECT_EQ(Read<std::int32_t>(small), std::nullopt);
    EXPECT_EQ(Read<float>(small), std::nullopt);
    EXPECT_NE(small, Value(std::int32_t{5}));
    EXPECT_NE(Value(1.0f), Value(1.0));
    EXPECT_EQ(small, Value(std::int16_t{5}));
}

TEST(Value, ScriptNumbersFitWhereverTheyCan) {
    constexpr std::int64_t kMax = std::numeric_limits<std::int64_t>::max();
    const auto whole = [](std::int64_t value) { return Value(ScriptNumber::Whole(value)); };
    const auto real = [](double value) { return Value(ScriptNumber::Real(value)); };
    EXPECT_EQ(Read<std::uint8_t>(whole(255)), 255);
    EXPECT_EQ(Read<std::uint8_t>(whole(256)), std::nullopt);
    EXPECT_EQ(Read<std::uint8_t>(whole(-1)), std::nullopt);
    EXPECT_EQ(Read<std::int64_t>(whole(kMax)), kMax) << "no detour over a double";
    EXPECT_EQ(Read<float>(whole(3)), 3.0f);
    EXPECT_EQ(Read<std::int32_t>(real(3)), 3);
    EXPECT_EQ(Read<std::int32_t>(real(3.5)), std::nullopt);
    EXPECT_EQ(Read<std::int64_t>(real(9.3e18)), std::nullopt);
    EXPECT_EQ(Read<std::int64_t>(real(std::numeric_limits<double>::infinity())), std::nullopt);
    EXPECT_EQ(Read<double>(real(0.1)), 0.1);
    EXPECT_EQ(whole(2), real(2));
}

TEST(Value, DeadObjectIsNothing) {
    struct Thing : Object {};
    auto thing = std::make_unique<Thing>();
    const Value value = thing.get();
    EXPECT_FALSE(value.IsNull());
    EXPECT_NE(value, Value());
    thing.reset();
    EXPECT_TRUE(value.IsNull());
    EXPECT_EQ(value, Value());
    EXPECT_EQ(value.Text(), "");
}

TEST(Value, ReadsAsText) {
    Describe<Fruit>("Fruit").Enumerator("Apple", Fruit::Apple);
    const struct {
        Value value;
        const char* text;
    } cases[] = {
        {nullptr, ""},
        {true, "True"},
        {std::int64_t{-5}, "-5"},
        {0.1f, "0.1"},
        {1234567.8f, "1234568"},
        {1e10f, "1E+10"},
        {0.1 + 0.2, "0.3"},
        {-0.0f, "0"},
        {std::numeric_limits<float>::quiet_NaN(), "NaN"},
        {ScriptNumber::Real(2), "2"},
        {"text", "text"},
        {Vector3(1, 2.5f, -3), "(1, 2.5, -3)"},
        {Fruit::Apple, "Apple"},
        {Fruit::Pear, "2"},
        {Value::List({1, 2}), "list"},
    };
    for (const auto& c : cases) EXPECT_EQ(c.value.Text(), c.text);
    EXPECT_NE(Value(Fruit::Apple), Value(Tool::Saw));
}

TEST(Value, NumbersAreParsedWhole) {
    const struct {
        const char* text;
        std::optional<std::int32_t> number;
    } cases[] = {{"42", 42},         {" +7\r", 7}, {"-2147483648", INT32_MIN},
                 {"2147483648", {}}, {"", {}},     {"+", {}},
                 {"+-1", {}},        {"- 1", {}},  {"1.0", {}},
                 {"1x", {}},         {"0x10", {}}, {"007", 7}};
    for (const auto& c : cases) EXPECT_EQ(ParseInt(c.text), c.number) << c.text;
    EXPECT_EQ(ParseFloat(" 1.5e2 "), 150.0f);
    EXPECT_EQ(ParseFloat("1,5"), std::nullopt);
    EXPECT_EQ(ParseLong("-9223372036854775808"), std::numeric_limits<std::int64_t>::min());
}

}  // namespace
}  // namespace engine
