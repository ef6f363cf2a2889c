#include <gtest/gtest.h>

#include "combat/auto/AutoBattleMgr.h"
#include "combat/auto/AutoCheckerFacade.h"
#include "combat/auto/FetchItemManager.h"
#include "combat/commands/ActionFacade.h"
#include "combat/quests/HandleQuestMgr.h"
#include "control/targeting/TargetJudgeTool.h"
#include "core/events/EventNameDefine.h"
#include "data/player/PlayerInfoMgr.h"
#include "script/mediators/LuaItemMediator.h"
#include "script/queries/FuncIdDefine.h"
#include "tests/control/PlayerTest.h"
#include "tests/support/Scripts.h"
#include "ui/framework/windows/UINameEnum.h"

namespace game {
namespace {

constexpr int kPelt = 502;
constexpr int kOil = 40057;

struct AutoBattleTest : PlayerTest {
    static void Switch(bool isOn, bool force = true, engine::Action done = {}) {
        ActionFacade::ChangeGuajiState(isOn, true, false, force, std::move(done));
    }
    void DropPelts() {
        Server(fmt::format("drop {} 16 0", kPelt));
        Server(fmt::format("drop {} -16 0", kPelt));
        ASSERT_TRUE(RunUntil([this] { return fetch.RemainFetchCount() == 2; }));
    }
    static int Pelts() { return LuaItemMediator::CheckItemFetchSetting(kPelt, 0); }

    AutoBattleMgr& battle = AutoBattleMgr::Instance();
    FetchItemManager& fetch = FetchItemManager::Instance();
};

TEST_F(AutoBattleTest, DropsComeBeforeTheNextMonster) {
    DropPelts();
    const engine::Handle<Ghost> boar = Spawn(0, 24);
    Switch(true);
    ASSERT_TRUE(RunUntil([] { return Pelts() == 2; }));
    EXPECT_EQ(Sent("MsgPlayerUseSkillonEntityRequest") + Sent("MsgPlayerUseSkillonPosRequest"), 0);
    EXPECT_TRUE(RunUntil([&] { return !boar || !boar->CheckCanBeTarget(); }, 20));
}

TEST_F(AutoBattleTest, DropsStayWhileThePlayerDoesNotWantThem) {
    const auto want = [](bool isWanted) {
        RunScript(fmt::format("SystemSettingsManager.options.AutoTrophies.set({})", isWanted));
    };
    DropPelts();
    Server(fmt::format("drop {} 2 0", kPelt));
    want(false);
    RunSeconds(2);
    Switch(true);
    EXPECT_TRUE(RunUntil([this] { return fetch.RemainFetchCount() == 0; }, 1));
    EXPECT_EQ(Pelts(), 0);
    want(true);
    EXPECT_TRUE(RunUntil([] { return Pelts() == 3; }));
}

TEST_F(AutoBattleTest, AnUnforcedStopWaitsForThePickUp) {
    DropPelts();
    Switch(true);
    int peltsAtStop = -1;
    Switch(false, /*force=*/false, engine::Action::Closure([&] { peltsAtStop = Pelts(); }));
    EXPECT_TRUE(battle.AutoBattleState());
    Switch(true, /*force=*/false, engine::Action::Closure([] { FAIL() << "not dropped"; }));
    ASSERT_TRUE(RunUntil([this] { return !battle.AutoBattleState(); }));
    EXPECT_EQ(peltsAtStop, 2);
    EXPECT_TRUE(battle.isBeforeAutoBattle);
    EXPECT_FALSE(battle.CurInChanging());
}

TEST_F(AutoBattleTest, FetchingAllEndsWhenTheBagIsFull) {
    bool isDone = false;
    const auto done = engine::Action::Closure([&] { isDone = true; });
    fetch.FetAllRemainItems(done);
    EXPECT_FALSE(isDone);
    DropPelts();
    fetch.FetAllRemainItems(done);
    RunFrames(5);
    EXPECT_FALSE(isDone);
    Server("fillbag");
    EXPECT_TRUE(RunUntil([&] { return isDone; }, 1));
}

TEST_F(AutoBattleTest, ADropThatCannotBeReachedIsLeftForTheNext) {
    Server("goto 1001 invisibleWall");
    RunSeconds(2);
    Server(fmt::format("drop {} -28 0", kPelt));
    RunSeconds(1);
    Server(fmt::format("drop {} 16 0", kPelt));
    ASSERT_TRUE(RunUntil([this] { return fetch.RemainFetchCount() == 2; }));
    Switch(true);
    EXPECT_TRUE(RunUntil([] { return Pelts() == 1; }));
    EXPECT_EQ(fetch.RemainFetchCount(), 0);
}

TEST_F(AutoBattleTest, ItWaitsForTheNextPackWhereThePlayerHunts) {
    constexpr engine::Vector2 kWolves{168, 420};
    Server("goto 1001 200 470");
    RunSeconds(3);
    Server("remove monsters");
    Switch(true);
    EXPECT_TRUE(RunUntil([&] { return CellsTo(kWolves) < 30; }));
}

TEST_F(AutoBattleTest, AnEnemyThatCannotBeReachedIsLeftForTheNext) {
    Server("goto 1001 invisibleWall");
    RunSeconds(2);
    const Ghost* beyond = Spawn(-30, 0);
    const Ghost* farther = Spawn(40, 0);
    Switch(true);
    EXPECT_TRUE(RunUntil([&] { return Hero()->m_Target() == beyond; }, 2));
    EXPECT_TRUE(RunUntil([&] { return Hero()->m_Target() == farther; }, 10));
}

TEST_F(AutoBattleTest, ATappedPersonOrPlantHoldsItBackUntilThePlayerTurnsAway) {
    const auto tap = [](int npc) {
        for (const auto& ghost : GhostMgr::Instance().GetGhostsByType(GhostType::GHOST_TYPE_NPC)) {
            if (ghost->GetStaticID() != npc) continue;
            TargetJudgeTool::Instance().OnPressSceneGetGhost(ghost->GetTransform().Position());
            return;
        }
        FAIL() << "nobody there";
    };
    constexpr int kIlva = 1;
    Server("goto 1001 440 474");
    RunSeconds(3);
    Spawn(0, 20);
    Switch(true);
    RunSeconds(0.5f);
    tap(kIlva);
    ASSERT_TRUE(RunUntil([] { return IsShown(UINameEnum::NPCWindowUI); }, 5));
    RunSeconds(5);
    EXPECT_TRUE(IsShown(UINameEnum::NPCWindowUI));
    EXPECT_EQ(Sent("MsgPlayerUseSkillonEntityRequest"), 0);

    RunScript("Fights.Cast(SkillProp.skillPositionType_base1)");
    RunSeconds(1);
    EXPECT_FALSE(IsShown(UINameEnum::NPCWindowUI));
    EXPECT_TRUE(RunUntil([this] { return Sent("MsgPlayerUseSkillonEntityRequest") > 0; }));
}

TEST_F(AutoBattleTest, ManualInputHoldsItBackForASecondAfterTheLast) {
    Switch(true);
    battle.ChangeAutoBattleManualState(true);
    RunSeconds(0.7f);
    battle.ChangeAutoBattleManualState(true);
    RunSeconds(0.9f);
    EXPECT_FALSE(battle.CanAutoOperation());
    RunSeconds(0.2f);
    EXPECT_TRUE(battle.CanAutoOperation());
}

TEST_F(AutoBattleTest, ItSearchesForMonstersWhenNoneIsInSight) {
    Switch(true);
    EXPECT_TRUE(RunUntil([] { return CellsTo({596, 588}) < 4; }, 20));  // the boars' field
}

TEST_F(AutoBattleTest, AnEnemyWhoAppearsEndsTheWalkThatIsJustBeginning) {
    const Ghost* boar = Spawn(8, 0);
    Switch(true);
    RunScript(fmt::format("FindTargetExt.LeaveAlone({})", boar->EID));
    Hero()->setTarget(nullptr);
    ASSERT_TRUE(RunUntil([] { return Moves().CurInSeeking; }, 3));
    Hero()->setTarget(&boar->Owner());
    RunFrames(5);
    EXPECT_FALSE(Hero()->HasPathPoint());
}

TEST_F(AutoBattleTest, AChangeOfSceneSwitchesItOff) {
    Switch(true);
    Server("goto 1002");
    EXPECT_TRUE(RunUntil([this] { return !battle.AutoBattleState(); }));
}

TEST_F(AutoBattleTest, PotionsKeepTheirCoolDown) {
    constexpr int kHp = 1;
    constexpr int kMp = 2;
    Server("hurt me 130");  // also a player who fights by hand drinks
    ASSERT_TRUE(RunUntil([] { return AutoCheckerFacade::GetItemCDTimeByType(kHp) > 0; }, 2));
    RunSeconds(2);
    AutoCheckerFacade::SetMedicineTimeCountDown(kOil, -1);
    EXPECT_NEAR(AutoCheckerFacade::GetItemCDTimeByType(kHp), 3, 0.1f);
    EXPECT_EQ(AutoCheckerFacade::GetItemCDTimeByType(kMp), -1);
    EXPECT_EQ(Sent("MsgItemOperationRequestUse"), 1);
    RunSeconds(4.5f);
    EXPECT_EQ(Sent("MsgItemOperationRequestUse"), 2);
}

TEST_F(AutoBattleTest, AFullBagIsSoldOnlyInTheAutoBattle) {
    Server("fillbag");
    RunSeconds(4);
    EXPECT_TRUE(fetch.BagIsFull());
    Switch(true);
    EXPECT_TRUE(RunUntil([this] { return !fetch.BagIsFull(); }, 4));
}

TEST_F(AutoBattleTest, TheTargetIsReplacedWhenItLeavesOrTheQuestWantsAnother) {
    const Ghost* boar = Spawn(12, 0);
    EXPECT_EQ(Hero()->m_Target(), boar);
    const int wolf = std::stoi(Server("spawn 2 -24 0"));
    HandleQuestMgr::Instance().SetKillMonsterSid(3);  // none of those is here
    RunSeconds(1);
    EXPECT_EQ(Hero()->m_Target(), boar);
    HandleQuestMgr::Instance().SetKillMonsterSid(2);
    RunSeconds(0.4f);
    EXPECT_EQ(Hero()->m_Target(), GhostMgr::Instance().GetGhost(wolf));

    Server(fmt::format("remove {}", boar->EID));
    Server(fmt::format("move {} -110 0 Avatar_Fly", wolf));
    RunSeconds(2);
    EXPECT_EQ(Hero()->m_Target(), nullptr);
}

TEST_F(AutoBattleTest, APeacefulPlayerIsOnlyFoughtByOrder) {
    const int eid = std::stoi(Server("crowd 1"));
    Server(fmt::format("move {} 6 0 Avatar_Fly", eid));
    RunSeconds(1);
    Hero()->setTarget(GhostMgr::Instance().GetGhostObjByID(eid));
    for (const bool isOrder : {true, false}) {
        Server("journal");
        isOrder ? battle.SetNemesisState(true) : Switch(true);
        RunSeconds(2);
        EXPECT_EQ(Sent("MsgPlayerUseSkillonEntityRequest") > 0, isOrder);
        battle.SetNemesisState(false);
        RunSeconds(1);
    }
}

TEST_F(AutoBattleTest, ThePkModeDecidesAboutOtherPlayers) {
    using Id = FuncIdDefine;
    const struct {
        const char* name;
        int mode, ownTeam, team, ownGuild, guild;
        bool mayAttack;
    } cases[] = {
        {"peace", Id::PK_Mode_Peace, 0, 0, 0, 0, false},
        {"anybody, team mates too", Id::PK_Mode_Any, 4, 4, 5, 5, true},
        {"server", Id::PK_Mode_Server, 0, 0, 0, 0, true},
        {"forced, both alone", Id::PK_Mode_QiangZhi, 0, 0, 0, 0, true},
        {"forced, same team", Id::PK_Mode_QiangZhi, 4, 4, 5, 6, false},
        {"forced, same guild", Id::PK_Mode_QiangZhi, 4, 3, 5, 5, false},
        {"unknown mode", 99, 0, 0, 0, 0, false},
    };
    const int eid = std::stoi(Server("crowd 1"));
    RunSeconds(1);
    Ghost* other = GhostMgr::Instance().GetGhost(eid);
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        Hero()->SetEntityProp(Id::EP_attr_pkmode, c.mode);
        Hero()->SetEntityProp(Id::EP_attr_team_id, c.ownTeam);
        Hero()->SetEntityProp(Id::EP_attr_guild_id, c.ownGuild);
        other->SetEntityProp(Id::EP_attr_team_id, c.team);
        other->SetEntityProp(Id::EP_attr_guild_id, c.guild);
        TargetJudgeTool::Instance().PressTargetByGhost(other);
        RunSeconds(2);
        EXPECT_EQ(Hero()->m_Target(), other);
        EXPECT_EQ(Sent("MsgPlayerUseSkillonEntityRequest") > 0, c.mayAttack);
        Hero()->ClearAttackState(/*clearTarget=*/true, /*clearPath=*/true);
        RunSeconds(1);
        Server("journal");
    }
}

}  // namespace
}  // namespace game
