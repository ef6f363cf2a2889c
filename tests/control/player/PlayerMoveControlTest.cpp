#include "actor/BasicInfoFacade.h"
#include "actor/looks/OutLookChange.h"
#include "combat/auto/AutoBattleMgr.h"
#include "control/player/PlayerControlUtils.h"
#include "control/player/PlayerDeriveFacade.h"
#include "control/player/PlayerMoveControl.h"
#include "engine/anim/StateMachine.h"
#include "engine/draw/Renderer.h"
#include "tests/control/PlayerTest.h"

namespace game {
namespace {

using engine::Vector2;
using PlayerMoveControlTest = PlayerTest;

TEST_F(PlayerMoveControlTest, FourSecondsOfWalkingMountWhoeverOwnsAMount) {
    const auto walk = [](float x, float seconds) {
        Steer(x, 0);
        RunSeconds(seconds);
        Steer(0, 0);
        RunSeconds(0.5f);
    };
    Server("attr me attr_horse_level 0");
    walk(1, 5);
    EXPECT_FALSE(Hero()->OnRide()) << "without a mount";
    Server("attr me attr_horse_level 1");
    walk(-1, 3);
    walk(-1, 3);
    EXPECT_FALSE(Hero()->OnRide()) << "a halt restarts the count";
    walk(1, 4.5f);
    EXPECT_TRUE(Hero()->OnRide());
}

TEST_F(PlayerMoveControlTest, ADeathInMidWalkLastsUntilTheRevival) {
    MovementFacade::StartAutoMoveTo(Hero(), Ground(kMeadow + Vector2(60, 0)));
    RunSeconds(1);
    Server("hurt me 100000");
    ASSERT_TRUE(RunUntil([] { return Hero()->isDie(); }, 3));
    const Vector2 grave = Cell();
    Steer(0, 1);
    RunSeconds(3);
    EXPECT_TRUE(Hero()->isDie());
    EXPECT_FALSE(Hero()->HasPathPoint());
    EXPECT_EQ(Cell(), grave);

    Steer(0, 0);
    RunScript(fmt::format(R"(SendMessage(4, 80, "uint16", {}, "int16", 0))", Hero()->EID));
    ASSERT_TRUE(RunUntil([] { return !Hero()->isDie(); }, 3));
    RunSeconds(1);
    EXPECT_LT(CellsTo({448, 488}), 1) << "at the map's arrival";
    Steer(0, -1);
    RunSeconds(1);
    EXPECT_GT(Cell().y, 500);
    EXPECT_NE(Server("status").find("faults=0"), std::string::npos);
}

TEST_F(PlayerMoveControlTest, WhoComesBackDeadLiesThereUntilTheRevival) {
    const auto lies = [] {
        return Hero()->mModelPrefab()->Get<engine::StateMachine>()->Current().IsNamed("dieFrame");
    };
    BasicInfoFacade::SetRealHp(Hero(), 0);  // as a new session finds him
    Hero()->OnModelLoaded();
    RunSeconds(1);
    EXPECT_TRUE(lies());
    EXPECT_FALSE(Hero()->CheckGhostCanMove());
    BasicInfoFacade::SetRealHp(Hero(), 100);
    Hero()->Revive({});
    RunSeconds(1);
    EXPECT_FALSE(lies());
    EXPECT_TRUE(Hero()->CheckGhostCanMove());
}

TEST_F(PlayerMoveControlTest, AFarNpcIsWalkedToAndThenAddressedOnce) {
    Server("goto 1001 448 540");
    RunSeconds(2);
    Ghost* ilva = nullptr;
    GhostMgr::Instance().ForeachGhostWithType(GhostType::GHOST_TYPE_NPC, [&](Ghost* npc) {
        if (npc->GetStaticID() == 1) ilva = npc;
    });
    ASSERT_NE(ilva, nullptr);
    Hero()->ClickNpc(ilva);
    RunSeconds(8);
    EXPECT_LT(PlayerDeriveFacade::DistanceWithPos(ilva->GetTransform().Position(), true), 5);
    EXPECT_EQ(Sent("MsgClickNPCRequest"), 1);
}

TEST_F(PlayerMoveControlTest, TheInstanceEffectHidesThePlayerForHalfASecond) {
    const auto isShown = [] {
        return Hero()->mModelPrefab()->GetInChildren<engine::Renderer>()->Enabled();
    };
    PlayerDeriveFacade::PlayEnterInstanceEffectOnMyself();
    RunSeconds(0.4f);
    EXPECT_FALSE(isShown());
    RunSeconds(0.2f);
    EXPECT_TRUE(isShown());
}

TEST_F(PlayerMoveControlTest, ARebuiltBodyTakesTheOldOnesPlace) {
    const engine::Handle old(Hero()->mModelPrefab());
    Server("wear me 301");
    RunSeconds(1);
    EXPECT_FALSE(old);
    EXPECT_EQ(&Hero()->mModelPrefab()->GetTransform(), Hero()->GetTransform().Child(0));
}

TEST_F(PlayerMoveControlTest, ALaterPlaceReplacesTheOneOfTheEntry) {
    Server("goto 1001 448 488");
    Server("move me 14 8 Avatar_Fly");
    RunSeconds(1);
    EXPECT_LT(CellsTo({462, 496}), 1);
}

TEST_F(PlayerMoveControlTest, EveryBodyKnowsOfTheWings) {
    for (const char* item : {"401", "301"}) {
        Server(std::string("wear me ") + item);
        RunSeconds(1);
        const auto* machine = Hero()->mModelPrefab()->Get<engine::StateMachine>();
        EXPECT_TRUE(machine->GetBool(engine::StateMachine::Hash("isWingEquipped"))) << item;
    }
}

TEST_F(PlayerMoveControlTest, TheWingsOfOthersAreNotThePlayers) {
    const std::string other = Server("crowd 1");
    RunSeconds(1);
    Server("wear " + other + " 401");
    RunSeconds(1);
    EXPECT_NE(
        GhostMgr::Instance().GetGhost(std::stoi(other))->Owner().Get<OutLookChange>()->CurBack(),
        nullptr);
    EXPECT_FALSE(Hero()->m_bIsWingEquipped);
}

TEST_F(PlayerMoveControlTest, TheIdleTimeBeginsAnewInEachDungeon) {
    const auto isOn = [] { return AutoBattleMgr::Instance().AutoBattleState(); };
    Server("goto 1003");
    RunSeconds(25);
    EXPECT_FALSE(isOn());
    Server("goto 1004");
    RunSeconds(20);
    EXPECT_FALSE(isOn());
    EXPECT_TRUE(RunUntil(isOn, 15));
}

TEST_F(PlayerMoveControlTest, TheTargetFrameShowsTheTargetWhileHeIsNear) {
    const std::string player = Server("crowd 1");
    Server(fmt::format("move {} 20 0 Avatar_Fly", std::stoi(player)));
    RunSeconds(1);
    Ghost* other = GhostMgr::Instance().GetGhost(std::stoi(player));
    PlayerControlUtils::setTarget(&other->Owner());
    const engine::Vector3 near = other->GetTransform().Position();
    for (const float distance : {0.0f, 20.0f, 0.0f}) {
        other->GetTransform().SetPosition(near + engine::Vector3(distance, 0, 0));
        for (int call = 0; call < 3; ++call) {
            PlayerControlUtils::UpdateTarget();
            EXPECT_EQ(Hero()->getCacheTarget() != nullptr, distance == 0) << distance;
        }
    }
}

}  // namespace
}  // namespace game
