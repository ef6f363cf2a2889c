/*
 * Checks that a class description can fill an object's fields from named values and call its
 * methods by name. The fixture describes the types once, then gives each test a fresh widget and a
 * log capture. Fill reports a bad entry in the log and goes on, whereas Call throws BadValue.
 */
#include <gtest/gtest.h>

#include "engine/base/Class.h"
#include "engine/base/Log.h"
#include "engine/lua/Describe.h"

namespace engine {
namespace {

enum class Side { Left = 0, Right = 1 };

struct Step {
    std::string text;
    float seconds = 0;
};

struct Base {
    int first = 1;
};

/// The base is not the first thing in it, so a careless cast would miss it.
struct Widget : Step, Base {
    Side side = Side::Left;
    Vector2 size{0};
    std::vector<Step> steps;
    std::vector<bool> flags;
    int computed = 0;
    // Stores its result as well as returning it, while Sum only returns. Both are described as
    // "Compute", so the number of arguments has to tell them apart.
    int Twice(int number) { return computed = 2 * number; }
    int Sum(int a, int b) const { return a + b; }
};

class ClassTest : public testing::Test {
protected:
    static void SetUpTestSuite() {
        Describe<Side>("Side").Enumerator("Left", Side::Left).Enumerator("Right", Side::Right);
        Describe<Step>("Step").Field<&Step::text>("text").Field<&Step::seconds>("seconds");
        Describe<Base>("Base").Field<&Base::first>("first");
        Describe<Widget>("Widget")
            .Extends<Base>()
            .Field<&Widget::side>("side")
            .Field<&Widget::size>("size")
            .Field<&Widget::steps>("steps")
            .Field<&Widget::flags>("flags")
            .Property<&Widget::computed>("computed")
            .Method<&Widget::Twice>("Compute")
            .Method<&Widget::Sum>("Compute");
    }

    // Wraps the fields in the shared, constant map that a Value holds, to stand for a nested
    // structure such as a Step.
    static Value Map(ValueMap fields) {
        return std::make_shared<const ValueMap>(std::move(fields));
    }

    // Looked up when a test's fixture is built, which comes after SetUpTestSuite has described
    // Widget.
    const Class& type = Class::Of<Widget>();
    Widget widget;
    LogCapture log;
};

TEST_F(ClassTest, FillsFieldsFromText) {
    // Makes every number a real one, so an int field such as first has to accept 7.0. The next
    // test shows that 1.5 is refused.
    const auto number = [](double value) { return Value(ScriptNumber::Real(value)); };
    type.Fill(&widget, {{"first", number(7)},
                        {"side", "Right"},
                        {"size", Value::List({number(3), number(4)})},
                        {"steps", Value::List({Map({{"text", "go"}, {"seconds", number(0.5)}})})},
                        {"flags", Value::List({true, false})}});
    EXPECT_EQ(log.Take(), std::vector<std::string>());
    EXPECT_EQ(widget.first, 7);
    EXPECT_EQ(widget.side, Side::Right);
    EXPECT_EQ(widget.size, Vector2(3, 4));
    ASSERT_EQ(widget.steps.size(), 1u);
    EXPECT_EQ(widget.steps[0].text, "go");
    EXPECT_EQ(widget.steps[0].seconds, 0.5f);
    EXPECT_EQ(widget.flags, (std::vector<bool>{true, false}));
}

TEST_F(ClassTest, LeavesAloneWhatDoesNotFit) {
    // Five of the six entries are wrong: three numbers for a Vector2, an unknown enumerator, a
    // fraction for an int, an unknown name and a property. The good one comes last, so it is
    // filled only if Fill carries on after errors.
    type.Fill(&widget, {{"size", Value::List({1.0f, 2.0f, 3.0f})},
                        {"side", "Up"},
                        {"first", ScriptNumber::Real(1.5)},
                        {"nonsense", 1},
                        {"computed", 1},  // no field, so copies would lose it
                        {"flags", Value::List({true})}});
    EXPECT_EQ(log.Take().size(), 5u);
    EXPECT_EQ(widget.size, Vector2(0));
    EXPECT_EQ(widget.first, 1);
    EXPECT_EQ(widget.computed, 0);
    EXPECT_EQ(widget.flags.size(), 1u) << "the rest is filled";
}

TEST_F(ClassTest, CallsMethodsByNameAndCount) {
    const Value numbers[] = {2, 3};
    EXPECT_EQ(type.Call(&widget, "Compute", numbers), Value(5));
    // With one argument, 2, the call goes to Twice and gives 4; with both it goes to Sum and gives
    // 5.
    EXPECT_EQ(type.Call(&widget, "Compute", std::span(numbers, 1)), Value(4));
    EXPECT_THROW(type.Call(&widget, "Compute", {}), BadValue);
    // A string is not converted to a number, even when it spells one.
    const Value text[] = {"2"};
    EXPECT_THROW(type.Call(&widget, "Compute", text), BadValue);
    EXPECT_EQ(type.FindMember("Compute", Member::Kind::Method, 2)->Signature(),
              "(integer, integer) -> integer");
}

}  // namespace
}  // namespace engine
