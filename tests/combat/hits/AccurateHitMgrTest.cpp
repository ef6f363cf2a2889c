#include <fmt/format.h>
#include <gtest/gtest.h>

#include <functional>
#include <string>
#include <utility>

#include "combat/hits/AccurateHitMgr.h"
#include "tests/support/ClientTest.h"

namespace game {
namespace {

constexpr int kCaster = 7, kChop = 1101, kLightning = 1211;

struct HitTimingTest : ClientTest {
    HitTimingTest() {
        hits.SetCallback(AccurateHitMgr::OnExecuteDamageActionAndHilight::Closure(
            [this](int target, std::int16_t, float, int, int) {
                shown += fmt::format("{} ", target);
                if (onShown) std::exchange(onShown, nullptr)();
            }));
    }

    void Damage(int target, std::int16_t step, int index = 0, int skill = kChop) {
        hits.LogAttackerAndSkillID(target, kCaster, skill, step, index,
                                   KeyHitInfo(0.8f, index, target, 0, 0, -1, kCaster));
    }
    void Blow(std::int16_t step, int index = 0, int skill = kChop) {
        hits.LogAttackRequest(kCaster, kCaster, skill, step, index);
    }
    /// The targets of the hits that were shown since the last call.
    std::string Shown() { return std::exchange(shown, ""); }

    AccurateHitMgr& hits = AccurateHitMgr::Instance();
    std::string shown;
    std::function<void()> onShown;
};

TEST_F(HitTimingTest, EarlyDamageWaitsForItsOwnBlowOrItsTimeOut) {
    Damage(1, 5);
    Damage(2, 5, 1);
    Damage(3, 5);
    RunSeconds(0.3f);
    Blow(4);
    Blow(5, 0, kChop + 1);
    EXPECT_EQ(Shown(), "");
    Blow(5);
    EXPECT_EQ(Shown(), "1 3 ");
    RunSeconds(0.45f);
    EXPECT_EQ(Shown(), "");
    RunSeconds(2);
    EXPECT_EQ(Shown(), "2 ");
}

TEST_F(HitTimingTest, ABlowServesTheLateDamageOfOneFrameAndIsThenForgotten) {
    Blow(1);
    Blow(2);
    RunSeconds(1);
    Damage(1, 1);
    Damage(2, 1);
    EXPECT_EQ(Shown(), "1 2 ");
    RunFrames();
    Damage(3, 1);
    Blow(2);  // does not renew the first
    RunSeconds(0.55f);
    Damage(4, 2);
    EXPECT_EQ(Shown(), "");
}

TEST_F(HitTimingTest, LightningJumpsFromTargetToTargetUntilAnotherSkillIsUsed) {
    hits.SetLigntingChain(kCaster, kLightning, 1);
    for (const int target : {1, 2, 3}) Damage(target, 1, 0, kLightning);
    hits.SetLigntingChain(8, kChop, 1);
    Damage(4, 1, 0, kLightning);
    Blow(1, 0, kLightning);
    EXPECT_EQ(Shown(), "1 4 ");
    RunFrames(2);
    EXPECT_EQ(Shown(), "2 ");
    RunFrames();
    EXPECT_EQ(Shown(), "3 ");
}

TEST_F(HitTimingTest, AShownHitMaySetOffOthers) {
    for (const int target : {1, 2}) Damage(target, 1);
    Damage(3, 2);
    onShown = [this] {
        for (int target = 10; target < 40; ++target) Damage(target, 9);
        Blow(2);
    };
    Blow(1);
    EXPECT_EQ(Shown(), "1 3 2 ");
}

}  // namespace
}  // namespace game
