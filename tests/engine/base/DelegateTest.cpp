/*
 * Checks how delegates compare, and how a multicast calls its list while that list changes or its
 * targets die. Listeners append their name and number to one shared string, so a single comparison
 * covers who was called, in what order and with what. Targets derived from Object may die before
 * the delegate does.
 */
#include <gtest/gtest.h>

#include <string>

#include "engine/base/Delegate.h"

namespace engine {
namespace {

// Shared by the tests in this file, so the multicast fixture clears it before each one.
std::string heard;

class Ear : public Object {
public:
    explicit Ear(char name) : name_(name) {}
    void Hear(int number) { heard += name_ + std::to_string(number) + " "; }
    void Ignore(int) {}
    int Count() const { return 3; }

private:
    char name_;
};

class LongEar : public Ear {
public:
    using Ear::Ear;
};

struct Radio {  // lives as long as the process
    void Hear(int number) { heard += "radio" + std::to_string(number) + " "; }
};

void HearAlone(int number) { heard += "alone" + std::to_string(number) + " "; }

using Callback = Delegate<void(int)>;

TEST(Delegate, EqualsWhatCallsTheSame) {
    auto a = std::make_unique<LongEar>('a');
    Ear b('b');
    static Radio radio;
    const Callback closure = Callback::Closure([](int) {});
    // Neighbours differ in one respect only: the first two in method, the first and third in
    // target, and the two closures in nothing but having been made separately.
    const Callback callbacks[] = {
        Callback::To<&Ear::Hear>(a.get()), Callback::To<&Ear::Ignore>(a.get()),
        Callback::To<&Ear::Hear>(&b),      Callback::To<&Radio::Hear>(&radio),
        Callback::To<&HearAlone>(),        closure,
        Callback::Closure([](int) {}),     nullptr};
    for (const Callback& one : callbacks) {
        for (const Callback& other : callbacks) EXPECT_EQ(one == other, &one == &other);
    }
    EXPECT_EQ(callbacks[0], Callback::To<&LongEar::Hear>(a.get())) << "named by the derived class";
    // Copies of one closure stay equal, although two closures with the same body do not.
    EXPECT_EQ(callbacks[5], Callback(closure));

    a.reset();
    EXPECT_EQ(callbacks[0], nullptr) << "a dead target is none";
    // These two differed while their target lived; now both equal null, and so each other.
    EXPECT_EQ(callbacks[0], callbacks[1]);
    callbacks[0](1);
    // The pointer is null by now, so the call yields 0 and not the 3 that Count returns.
    EXPECT_EQ((Delegate<int()>::To<&Ear::Count>(a.get())()), 0);
}

class MulticastTest : public testing::Test {
protected:
    void SetUp() override { heard.clear(); }
    static Callback To(Ear& ear) { return Callback::To<&Ear::Hear>(&ear); }

    Multicast<void(int)> all;
    Ear a{'a'}, b{'b'}, c{'c'};
};

TEST_F(MulticastTest, CallsInOrderAndRemovesTheLastEqual) {
    for (Ear* ear : {&a, &b, &a}) all.Add(To(*ear));
    all.Add(nullptr);
    all(1);
    EXPECT_EQ(heard, "a1 b1 a1 ");
    // Takes out the second a, leaving a and b in that order. Removing the first would give "b2
    // a2".
    EXPECT_TRUE(all.Remove(To(a)));
    EXPECT_FALSE(all.Remove(To(c)));
    EXPECT_FALSE(all.Remove(nullptr));
    all(2);
    EXPECT_EQ(heard, "a1 b1 a1 a2 b2 ");
}

TEST_F(MulticastTest, MayChangeWhileItRuns) {
    auto dying = std::make_unique<Ear>('d');
    // During the first call b is removed but still heard, c is added but not yet heard, and d dies
    // before its turn. The second call adds c once more, yet hears it once.
    all.Add(Callback::Closure([&](int) {
        all.Remove(To(b));
        all.Add(To(c));
        dying.reset();
    }));
    all.Add(To(b));
    all.Add(To(*dying));
    all(1);
    EXPECT_EQ(heard, "b1 ") << "the list as it stood, without the dead";
    all(2);
    EXPECT_EQ(heard, "b1 c2 ");

    Multicast<void(int)> cleared;
    // The closure clears the list it is being called from. The nested call then finds nothing to
    // do, while the outer one still reaches a with 3.
    cleared.Add(Callback::Closure([&](int depth) {
        cleared.Clear();
        if (depth > 0) cleared(depth - 1);
    }));
    cleared.Add(To(a));
    cleared(3);
    EXPECT_EQ(heard, "b1 c2 a3 ");
    EXPECT_TRUE(cleared.Empty());
}

TEST_F(MulticastTest, ForgetsTheDead) {
    for (int i = 0; i < 100; ++i) {
        Ear passing('p');
        all.Add(To(passing));
    }
    // Dead entries are dropped as others are added; the last may remain because no Add follows it.
    EXPECT_LE(all.Size(), 1u);
}

}  // namespace
}  // namespace engine
