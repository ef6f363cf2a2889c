/*
 * Posts touches to the engine's input and checks what a press on the world means: a walk, a target
 * or nothing. PressAt turns a world point into a screen pixel, so most cases pass through camera,
 * input and game together, while two of them also call TargetJudgeTool directly. Results are read
 * from the hero: its movement, path, target and cached target. Monsters come from Spawn, other
 * players and drops from server commands, and frames have to run before the effect of a command or
 * touch is checked.
 */
#include "actor/GhostBase.h"
#include "control/targeting/TargetJudgeTool.h"
#include "engine/system/Input.h"
#include "session/Global.h"
#include "tests/control/PlayerTest.h"

namespace game {
namespace {

using engine::TouchPhase;
using engine::Vector2;
using engine::Vector3;

struct TargetJudgeToolTest : PlayerTest {
    // The pixel is worked out once, before the finger goes down, so a camera that moves during the
    // press does not shift it. The travel is in pixels and appears just in the Ended touch; no
    // Moved touch is posted.
    static void PressAt(Vector3 point, float seconds = 0, float travel = 0, int finger = 0) {
        const Vector2 pixel(Global::Instance().MainCamera()->WorldToScreen(point));
        engine::Input::PostTouch(finger, TouchPhase::Began, pixel);
        RunFrames();
        RunSeconds(seconds);
        engine::Input::PostTouch(finger, TouchPhase::Ended, pixel + Vector2(travel, 0));
        RunFrames(4);
    }
    static Vector3 PlaceOf(const Ghost* ghost) { return ghost->GetTransform().Position(); }
};

TEST_F(TargetJudgeToolTest, OnlyAShortStillPressOnTheGroundStartsAWalk) {
    // The first two cases break one limit each: 21 pixels of travel without a wait, then 0.6
    // seconds without travel. The third stays inside both with 0.4 seconds and 19 pixels. It comes
    // last because the walk it starts would still be under way in a case after it.
    const struct {
        float seconds, travel;
        bool walks;
    } cases[] = {{0, 21, false}, {0.6f, 0, false}, {0.4f, 19, true}};
    for (const auto& c : cases) {
        PressAt(Ground(kMeadow + Vector2(12, -8)), c.seconds, c.travel);
        EXPECT_EQ(Hero()->CurInMoving(), c.walks) << c.seconds << " s, " << c.travel << " pixels";
    }
}

TEST_F(TargetJudgeToolTest, OnlyOrdersEndWhatTheHeroDoes) {
    // The handler counts in a script global that is set to 0 right before each press, so events
    // from the start of the automatic walk are left out.
    RunScript(R"(
Core.EventConnLua.Instance:RegistEvent(9013, "test", function() orders = orders + 1 end))");
    const std::string player = Server("crowd 1");
    Server(fmt::format("move {} 16 -8 Avatar_Fly", std::stoi(player)));
    const Vector3 boar = PlaceOf(Spawn(12, 8)) + Vector3(0, 0.5f, 0);
    const Vector3 other =
        PlaceOf(GhostMgr::Instance().GetGhost(std::stoi(player))) + Vector3(0, 0.9f, 0);
    const Vector3 ground = Ground(kMeadow + Vector2(-16, 8));
    const struct {
        const char* name;
        Vector3 point;
        float seconds;
        bool isOrder;
    } cases[] = {
        {"a finger that rests on the ground", ground, 0.8f, false},
        {"a look at a peaceful player", other, 0, false},
        {"a tap on the ground", ground, 0, true},
        {"a monster", boar, 0, true},
    };
    // The goal is 60 away, which keeps the hero walking when the press comes.
    const Vector2 goal = kMeadow + Vector2(0, 60);
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        // Earlier cases leave the hero in different places, so each one begins from the meadow
        // again.
        Server("goto 1001 meadow");
        RunSeconds(1);
        MovementFacade::StartAutoMoveTo(Hero(), Ground(goal));
        RunFrames(5);
        RunScript("orders = 0");
        PressAt(c.point, c.seconds);
        EXPECT_EQ(RunScript("return orders").Number<int>() > 0, c.isOrder);
        FinishWalk();
        // A press that is no order lets the walk go on to within 2 cells of the goal. An order
        // replaces it, and the hero ends up farther away.
        EXPECT_EQ(CellsTo(goal) > 2, c.isOrder);
    }
}

TEST_F(TargetJudgeToolTest, OneThumbTapsWhileTheOtherSteers) {
    const Ghost* boar = Spawn(16, 6);
    // Finger 0 goes down at 300, moves 40 pixels to 340 and is later let go at 300 again. Start
    // and end coincide, so just the move in between tells it from a tap.
    engine::Input::PostTouch(0, TouchPhase::Began, {200, 300});
    engine::Input::PostTouch(0, TouchPhase::Moved, {200, 340});
    RunFrames(3);
    PressAt(PlaceOf(boar) + Vector3(0, 0.5f, 0), 0, 0, /*finger=*/1);
    EXPECT_EQ(Hero()->m_Target(), boar);
    // While finger 0 steers, a tap on the ground by finger 1 must not give the hero a path,
    // although its tap on a monster did choose a target.
    PressAt(Ground(Cell() + Vector2(10, 10)), 0, 0, /*finger=*/1);
    EXPECT_FALSE(Hero()->HasPathPoint());

    // The thumb that has steered does not tap, wherever it is let go.
    engine::Input::PostTouch(0, TouchPhase::Ended, {200, 300});
    RunSeconds(1);
    EXPECT_FALSE(Hero()->CurInMoving());
}

TEST_F(TargetJudgeToolTest, ATapOnTheHudNeverReachesTheWorld) {
    Tap("Menu/Bag");
    RunSeconds(1);
    // A tap that got through to the ground would have started a walk, and the second that has
    // passed gives the hero time to leave its cell.
    EXPECT_EQ(Cell(), kMeadow);
}

TEST_F(TargetJudgeToolTest, ATapReachesTheEnemyBehindADrop) {
    const Ghost* boar = Spawn(32, -12);
    Server("drop 501 32 -5");
    RunSeconds(1);
    PressAt(PlaceOf(boar) + Vector3(0, 0.5f, 0));
    // The cached target is the owner of the ghost, whereas m_Target gives the ghost itself.
    EXPECT_EQ(Hero()->getCacheTarget(), &boar->Owner());
}

TEST_F(TargetJudgeToolTest, ATapMeansTheBodyThatItHitsBest) {
    const Ghost* boar = Spawn(20, -6);
    const int eid = std::stoi(Server("crowd 1"));
    RunSeconds(1);
    Ghost* friendly = GhostMgr::Instance().GetGhost(eid);
    // Nearer to the camera, with a box that covers most of the boar.
    friendly->GetTransform().SetPosition(PlaceOf(boar) + Vector3(0.5f, 0, -0.9f));
    PressAt(PlaceOf(boar) + Vector3(0, 0.6f, 0));
    EXPECT_EQ(Hero()->getCacheTarget(), &boar->Owner());
    // The second press shows that the friendly ghost can be chosen at all, so the first result
    // does not come from friendly ghosts being ignored.
    PressAt(PlaceOf(friendly) + Vector3(0, 1.1f, 0));
    EXPECT_EQ(Hero()->getCacheTarget(), &friendly->Owner());
}

TEST_F(TargetJudgeToolTest, TheNearestIsMeantUnlessAnNpcStandsThere) {
    TargetJudgeTool& judge = TargetJudgeTool::Instance();
    const Vector3 point = Ground(kMeadow + Vector2(20, 0));
    EXPECT_FALSE(judge.OnPressSceneGetGhost(Position())) << "never the player itself";

    Ghost* farther = Spawn(20, 0);
    Ghost* nearer = Spawn(20, 0);
    farther->GetTransform().SetPosition(point + Vector3(0.6f, 0, 0));
    nearer->GetTransform().SetPosition(point + Vector3(0, 0, 0.3f));
    // This point is 1.4 from the farther ghost and about 2 from the nearer one, so both are out of
    // reach. The NPC below is still found at a distance of 1.
    EXPECT_FALSE(judge.OnPressSceneGetGhost(point + Vector3(2, 0, 0)));
    EXPECT_TRUE(judge.OnPressSceneGetGhost(point));
    EXPECT_EQ(Hero()->getCacheTarget(), &nearer->Owner());

    const int eid = std::stoi(Server("crowd 1"));
    RunSeconds(1);
    Ghost* other = GhostMgr::Instance().GetGhost(eid);
    // At 0.5 the player stands between the two monsters, which are 0.3 and 0.6 away, so the
    // nearest is still the same.
    other->GetTransform().SetPosition(point + Vector3(-0.5f, 0, 0));
    EXPECT_TRUE(judge.OnPressSceneGetGhost(point));
    EXPECT_EQ(Hero()->getCacheTarget(), &nearer->Owner()) << "in company, too";

    Ghost* ilva = nullptr;
    // Each NPC visited overwrites the pointer, so the last one is used. The scene has to hold at
    // least one.
    GhostMgr::Instance().ForeachGhostWithType(GhostType::GHOST_TYPE_NPC,
                                              [&](Ghost* npc) { ilva = npc; });
    // At a distance of 1 the NPC is the farthest of the four ghosts and is chosen all the same.
    ilva->GetTransform().SetPosition(point + Vector3(-1, 0, 0));
    EXPECT_TRUE(judge.OnPressSceneGetGhost(point));
    EXPECT_EQ(Hero()->getCacheTarget(), &ilva->Owner());
}

TEST_F(TargetJudgeToolTest, APressChoosesAMonsterAndASecondOneConfirmsTheFight) {
    Ghost* near = Spawn(-8, 0);
    const Ghost* far = Spawn(20, -6);
    PressAt(PlaceOf(far) + Vector3(0, 0.5f, 0));
    EXPECT_EQ(Hero()->m_Target(), far);

    // The first press on another ghost just moves the target. The second press finds that ghost
    // already chosen and confirms the fight.
    TargetJudgeTool::Instance().PressTargetByGhost(near);
    EXPECT_EQ(Hero()->m_Target(), near);
    EXPECT_FALSE(Hero()->IsNemesisConfirmed());
    TargetJudgeTool::Instance().PressTargetByGhost(near);
    EXPECT_TRUE(Hero()->IsNemesisConfirmed());
}

TEST_F(TargetJudgeToolTest, AMonsterThatTakesTheTargetsPlaceIsShownAsTheTargetOrIsNone) {
    const Ghost* gone = Spawn(8, 0);
    PressAt(PlaceOf(gone) + Vector3(0, 0.5f, 0));
    ASSERT_EQ(Hero()->m_Target(), gone);
    Server(fmt::format("remove {}", gone->EID));
    RunFrames(5);
    const int eid = std::stoi(Server("spawn 1 8 0"));
    RunFrames(20);
    // The rest of the test makes sense only if the pool hands out the same object again, because
    // then a pointer kept from the removed monster equals the new one.
    ASSERT_EQ(GhostMgr::Instance().GetGhost(eid), gone) << "it does not come from the pool";
    // Both outcomes are accepted, as long as the hero's target and the ghost's own flag agree.
    EXPECT_EQ(Hero()->m_Target() == gone, dynamic_cast<const GhostBase&>(*gone).isTarget());
}

}  // namespace
}  // namespace game
