#include "actor/BasicInfoFacade.h"
#include "actor/GhostFacade.h"
#include "engine/scene/Layers.h"
#include "script/queries/FuncIDMgr.h"
#include "tests/actor/ActorTest.h"

namespace game {
namespace {

using engine::Vector2;
using engine::Vector3;

using GhostPlayerTest = ActorTest;

TEST_F(GhostPlayerTest, RunsStrikesFallsAndGetsUp) {
    const auto other = OtherPlayer();
    Order("move", *other, "20 20");
    EXPECT_TRUE(ComesToPlay(*other, "run"));
    EXPECT_TRUE(ComesToPlay(*other, "idle", 6));

    for (const auto& [skill, clip] : {std::pair(1, "attack1"), {1, "attack1"}, {11, "skill1"}}) {
        other->SetSkillID(1000 + 100 * other->mStaticID + skill);
        other->playAction(GhostActionType::Attack);
        RunSeconds(0.3f);
        EXPECT_TRUE(Plays(*other, clip));
        EXPECT_TRUE(other->CheckCombatState(CombatState::Attacking));
        EXPECT_TRUE(ComesToPlay(*other, "idle"));
        EXPECT_FALSE(other->CheckCombatState(CombatState::Attacking));
    }

    Order("hurt", *other, "100000");
    EXPECT_TRUE(ComesToPlay(*other, "fall"));
    EXPECT_FALSE(other->CheckGhostCanMove());
    EXPECT_TRUE(other->isDie());
    BasicInfoFacade::SetRealHp(other.get(), 10);
    EXPECT_TRUE(ComesToPlay(*other, "idle", 0.2f));
    EXPECT_TRUE(other->CheckGhostCanMove() && !other->isDie());
}

TEST_F(GhostPlayerTest, OneWhoFallsInARunIsCarriedOnAndNeverBack) {
    const auto other = OtherPlayer();
    const auto x = [&] { return other->GetTransform().Position().x; };
    const Vector2 cell =
        ClientAndServerCoordinateConverter::ClientToServer(other->GetTransform().Position());
    other->setDesPos({cell.x + 12, 0, cell.y}, 0);
    RunSeconds(0.2f);
    other->SetGhostState(GhostStateType::Die, true);
    other->playAction(GhostActionType::Die);
    const float fallen = x();
    for (int frame = 0; frame < 60; ++frame) {
        if (frame == 9) other->setDesPos({cell.x + 9, 0, cell.y}, 0);  // where he has stopped
        const float before = x();
        RunFrames(1);
        EXPECT_GE(x(), before - 1e-4f) << "in frame " << frame;
    }
    EXPECT_GT(x(), fallen + 0.5f);
    EXPECT_NEAR(x(), Ground({cell.x + 9, cell.y}).x, 0.01f);
}

TEST_F(GhostPlayerTest, OneWhoIsDeadAlreadyLiesThereAndWalksAfterTheRevival) {
    Server(R"(send MsgMapMeetPlayerNotifyEx {"eid": 9000, "staticid": 1, "name": "Bo", )"
           R"("posx": 484, "posy": 580, "maxhp": 100, "hp": 0})");
    const auto other = Arrived<GhostPlayer>("9000");
    RunSeconds(1);
    EXPECT_TRUE(Plays(*other, "dieFrame"));
    EXPECT_FALSE(other->CheckGhostCanMove());
    BasicInfoFacade::SetRealHp(other.get(), 10);
    EXPECT_TRUE(ComesToPlay(*other, "idle", 0.2f));
    EXPECT_TRUE(other->CheckGhostCanMove());
}

TEST_F(GhostPlayerTest, ASkillOnHimselfBeginsAtOnceAndKeepsHisFacing) {
    const auto other = OtherPlayer();
    other->GetTransform().SetEulerDegrees({0, 130, 0});
    Server(
        fmt::format("send MsgEntityUseSkillNotify {{\"skillid\": 1113, \"eidSrc\": {0}, "
                    "\"eidTgt\": {0}, \"step\": 1}}",
                    other->EID));
    EXPECT_TRUE(RunUntil([&] { return other->CheckCombatState(CombatState::Attacking); }, 0.1f));
    RunSeconds(0.5f);
    EXPECT_NEAR(other->GetTransform().EulerDegrees().y, 130, 0.1f);
}

TEST_F(GhostPlayerTest, OneWhoIsBackAtOnceIsThereOnceAndKeepsHisPet) {
    const auto first = OtherPlayer();
    const auto pet = Monster();  // any actor with an id
    first->PetEid = pet->EID;
    const int eid = first->EID;
    const std::string name = first->Name();
    engine::Handle<Ghost> present = first.get();
    for (const int nextEid : {eid, eid + 1000}) {  // after a new login he has another id
        const engine::Handle<Ghost> former = present;
        Server(fmt::format("send MsgMapByeNotify {{\"eid\": {}}}", former->EID));
        ASSERT_TRUE(RunUntil([&] { return !GhostMgr::Instance().GetGhost(former->EID); }, 1));
        Server(fmt::format(
            "send MsgMapMeetPlayerNotifyEx {{\"eid\": {}, \"staticid\": 1, \"name\": \"{}\", "
            "\"posx\": 484, \"posy\": 580, \"maxhp\": 100, \"hp\": 90}}",
            nextEid, name));
        RunSeconds(0.3f);
        present = GhostMgr::Instance().GetGhost(nextEid);
        EXPECT_TRUE(present->mModelPrefab());
        EXPECT_FALSE(former);
    }
    RunSeconds(3);
    EXPECT_EQ(GhostMgr::Instance().GetGhost(pet->EID), pet.get());
}

TEST_F(GhostPlayerTest, ATeleportMovesThePlayerAndAnyDirectionIsTaken) {
    const auto other = OtherPlayer();
    other->setDesPos({470, 0, 570}, 0);
    other->setTeleportPos({490, 0, 590});
    RunSeconds(1);
    EXPECT_EQ(GhostFacade::GetGhostPosition(other->EID), Ground({490, 590}));
    other->setDir(-27, /*isStartup=*/false);
    EXPECT_NEAR(other->GetTransform().Forward().x, 1, 1e-4);
    other->setDesPos({490, 0, 600}, 0);
    RunSeconds(1.5f);
    other->setDir(9, /*isStartup=*/false);
    EXPECT_NEAR(other->GetTransform().Forward().x, 1, 1e-4) << "as before the walk";
}

TEST_F(GhostPlayerTest, WhoStrikesStands) {
    const auto other = OtherPlayer();
    const auto cell = [&] {
        return ClientAndServerCoordinateConverter::ClientToServer(other->GetTransform().Position());
    };
    const Vector2 start = cell();
    other->setDesPos({start.x + 8, 0, start.y}, 0);
    RunFrames();
    GhostMgr::Instance().UpdateGhostAttackByID(1001 + 100 * other->mStaticID, other->EID, 0, 0, 0,
                                               0, 0, 1);
    Vector2 before = cell();
    int strikes = 0;
    for (int frame = 0; frame < 120; ++frame) {
        if (frame == 20) other->setDesPos({start.x, 0, start.y}, 0);  // he has run on meanwhile
        RunFrames();
        if (Plays(*other, "attack1")) {
            ++strikes;
            EXPECT_EQ(cell(), before) << frame;
        }
        before = cell();
    }
    EXPECT_GT(strikes, 10);
    EXPECT_LT(glm::distance(before, start), 1.1f);
}

TEST_F(GhostPlayerTest, OnlyAPlayerWhoIsBehindHisFormerPointHurries) {
    const auto secondsOfWay = [](GhostBase& actor, int cellsApart) {
        const Vector3 start = actor.GetTransform().Position();
        const Vector2 cell = ClientAndServerCoordinateConverter::ClientToServer(start);
        for (int x = cellsApart; x <= 40; x += cellsApart) {
            actor.setDesPos({cell.x + static_cast<float>(x), 0, cell.y}, 0);
        }
        RunSeconds(0.5f);
        const float way = glm::distance(actor.GetTransform().Position(), start);
        actor.setFlyPos({cell.x, 0, cell.y});
        return way / actor.MoveSpeed();
    };
    const auto player = OtherPlayer();
    EXPECT_GT(secondsOfWay(*player, 4), 1.3f);
    EXPECT_NEAR(secondsOfWay(*player, 40), 0.5f, 0.05f);
    const auto monster = Monster();
    Order("attr", *monster, "attr_move_speed 250");
    EXPECT_NEAR(secondsOfWay(*monster, 4), 0.5f, 0.05f);
}

TEST_F(GhostPlayerTest, AnOfflinePlayerIsHiddenAndNoTarget) {
    const auto other = OtherPlayer();
    const int bit = FuncIDMgr::Instance().GetFuncID("gdEffectID.effect_offline");
    for (const bool offline : {true, false}) {
        Order("attr", *other, fmt::format("attr_effect_data {}", std::int64_t{offline} << bit));
        RunSeconds(0.3f);
        EXPECT_EQ(other->mModelPrefab()->ActiveSelf(), !offline);
        EXPECT_EQ(other->CheckCanBeTarget(), !offline);
    }
}

TEST_F(GhostPlayerTest, ANewBodyIsAnimatedAndStaysAsHiddenAsTheOld) {
    const auto other = OtherPlayer();
    other->SetGhostState(GhostStateType::SettingHide, true);
    for (const char* path : {"Model/Player/Spirit", ""}) {
        const engine::Handle old(other->mModelPrefab());
        other->changePlayerModel(path, /*isTransform=*/true);
        RunSeconds(0.2f);
        EXPECT_FALSE(old);
        EXPECT_EQ(other->mModelPrefab()->Layer(), engine::Layers::Number("DisRender"));
        Order("move", *other, *path != 0 ? "20 20" : "-20 20");
        EXPECT_TRUE(ComesToPlay(*other, "run"));
    }
}

TEST_F(GhostPlayerTest, AnothersJumpLeavesTheHerosPetAlone) {
    const auto other = OtherPlayer();
    Server("pet 1");
    RunSeconds(1);
    const auto pets = GhostMgr::Instance().GetGhostsByType(GhostType::GHOST_TYPE_PET);
    ASSERT_EQ(pets.size(), 1u);
    other->SetGhostState(GhostStateType::Jumping, true);
    EXPECT_TRUE(pets[0]->CheckGhostVisibleState() && other->CheckGhostVisibleState());
    Hero()->SetGhostState(GhostStateType::Jumping, true);
    EXPECT_FALSE(pets[0]->CheckGhostVisibleState());
}

}  // namespace
}  // namespace game
