#include "actor/BasicInfoFacade.h"
#include "session/GameMain.h"
#include "tests/combat/FightTest.h"

namespace game {
namespace {

struct RewardsTest : FightTest {
    /// Coins, experience and the quest's count, as the HUD shows them.
    static std::string Shown() {
        return Eval(
            "PlayerMediator.state.coins .. ' ' .. PlayerMediator.state.experience[1] .. ' ' ..\n"
            "TaskMediator.GetAllTaskListData()[2].data_1");
    }

    /// Strikes a boar, and returns when the server has killed it. The blow is still to land.
    Ghost* StrikeDead() {
        const int eid = std::stoi(Server("spawn 1 8 0 1 1"));
        RunSeconds(0.5f);
        Ghost* boar = GhostMgr::Instance().GetGhost(eid);
        Hero()->setTarget(&boar->Owner());
        Hero()->Attack(kChopPosition, /*clear_skills=*/true, /*force_attack=*/false);
        EXPECT_TRUE(RunUntil([&] { return !BasicInfoFacade::CheckIsAlive(boar); }, 2));
        RunFrames(2);
        return boar;
    }
};

TEST_F(RewardsTest, TheyAreShownWhenTheBlowLands) {
    Server("quest 2 3");
    RunFrames(3);
    EXPECT_EQ(Shown(), "25 0 0");
    const Ghost* boar = StrikeDead();
    EXPECT_EQ(Shown(), "25 0 0");
    EXPECT_TRUE(RunUntil(
        [&] {
            if (boar->ActionType == GhostActionType::Die) return true;
            EXPECT_EQ(Shown(), "25 0 0");
            return false;
        },
        1));
    EXPECT_EQ(Shown(), "27 12 1");
}

TEST_F(RewardsTest, AFriendsLastBlowIsSeenFirst) {
    Server("quest 2 3");
    const std::string boar = Server("spawn 1 8 0 1 5000"), someone = Server("crowd 1");
    RunSeconds(0.5f);
    const Ghost* victim = GhostMgr::Instance().GetGhost(std::stoi(boar));
    Hero()->setTarget(&victim->Owner());
    Server("hurt " + boar + " 1 0 me");
    Server("hurt " + boar + " 9999 1101 " + someone);
    EXPECT_TRUE(RunUntil(
        [&] {
            if (victim->ActionType == GhostActionType::Die) return true;
            EXPECT_EQ(Shown(), "25 0 0");
            return false;
        },
        3));
    EXPECT_TRUE(RunUntil([] { return Shown() == "27 12 1"; }, 0.1f)) << Shown();
}

TEST_F(RewardsTest, WhateverHappensMeanwhileThePlayerHasThem) {
    Server("quest 2 3");
    const struct {
        const char* order;
        std::string shown;
    } mishaps[] = {{"goto 1001 480 560", "27 12 1"},
                   {"goto 1002", "29 24 2"},
                   {"cut", "31 36 3"},
                   {"hurt me 1000000", "33 48 4"}};
    for (const auto& mishap : mishaps) {
        SCOPED_TRACE(mishap.order);
        StrikeDead();
        Server(mishap.order);
        EXPECT_TRUE(RunUntil([&] { return Shown() == mishap.shown; }, 3)) << Shown();
        RunSeconds(5);
        EXPECT_EQ(Shown(), mishap.shown);
    }
}

TEST_F(RewardsTest, WhoFallsInHisSwingHasLandedIt) {
    const Ghost* boar = StrikeDead();
    Server("hurt me 1000000");
    EXPECT_TRUE(RunUntil([&] { return boar->ActionType == GhostActionType::Die; }, 0.2f));
}

}  // namespace
}  // namespace game
