#include <gtest/gtest.h>

#include <functional>

#include "actor/BasicInfoFacade.h"
#include "actor/looks/HorseInfoMgr.h"
#include "actor/looks/OutLookChange.h"
#include "actor/registry/GhostCache.h"
#include "actor/registry/GhostCacheMgr.h"
#include "actor/registry/GhostModelHide.h"
#include "combat/hits/BuffEffectMgr.h"
#include "data/player/PlayerInfoMgr.h"
#include "engine/anim/StateMachine.h"
#include "engine/base/Time.h"
#include "engine/scene/Layers.h"
#include "engine/scene/World.h"
#include "render/materials/SwitchBodyMaterial.h"
#include "script/queries/FuncIDMgr.h"
#include "script/queries/FuncIdDefine.h"
#include "tests/actor/registry/SceneTest.h"

namespace game {
namespace {

using engine::Handle;
using engine::SceneObject;

class GhostMgrTest : public SceneTest {
protected:
    static std::int16_t Id(const char* path) { return FuncIDMgr::Instance().GetFuncID(path); }

    /// A blow without a skill, which is shown at once.
    static void Hurt(std::uint16_t eid, std::int64_t left, std::int64_t damage,
                     std::int16_t skill = 0) {
        Hear(MsgEntityHpChangeDelayNotify{
            static_cast<std::uint16_t>(GhostMgr::PlayerEid()), eid, left,
            static_cast<std::uint8_t>(Id("SkillProp.exetype_damage")), damage, skill, 1});
    }
};

TEST_F(GhostMgrTest, ARepeatedAnnouncementKeepsTheFirstActorAndOneOfAnotherKindReplacesIt) {
    const Handle<GhostBase> first = MeetPlayer(kEid);
    EXPECT_EQ(MeetPlayer(kEid, 20), first.get());
    EXPECT_EQ(MeetMonster(kEid)->GhostType, GhostType::GHOST_TYPE_MONSTER);
    EXPECT_EQ(MeetPerson(kEid)->GhostType, GhostType::GHOST_TYPE_NPC);
    MeetMonster(static_cast<std::uint16_t>(GhostMgr::PlayerEid()));
    RunSeconds(1);
    EXPECT_EQ(Figures(), 1);
    EXPECT_EQ(Actors().GetGhost(GhostMgr::PlayerEid()), Hero());

    Hear(MsgMapByeNotify{kEid});
    RunFrames(2);
    EXPECT_EQ(Figures(), 0);
}

TEST_F(GhostMgrTest, AFigureLingersByItsKind) {
    const struct {
        const char* name;
        GhostBase* (*meet)();
        float timeScale, seconds;
    } cases[] = {
        {"a living monster", [] { return MeetMonster(kEid); }, 1, 0},
        {"a person", [] { return MeetPerson(kEid); }, 1, 0},
        {"a player", [] { return MeetPlayer(kEid); }, 1, 1},
        {"a corpse", [] { return MeetMonster(kEid), Hurt(kEid, 0, -900), MeetMonster(kEid); }, 1,
         5},
        {"in slow motion", [] { return MeetMonster(kEid), Hurt(kEid, 0, -900), MeetMonster(kEid); },
         0.5f, 10},
        {"while time stands",
         [] { return MeetMonster(kEid), Hurt(kEid, 0, -900), MeetMonster(kEid); }, 0, 5},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        const Handle<SceneObject> figure = &c.meet()->Owner();
        engine::Time::SetScale(c.timeScale);
        Hear(MsgMapByeNotify{kEid});
        EXPECT_EQ(Actors().GetGhost(kEid), nullptr);
        engine::Time::SetScale(1);
        const float start = engine::Time::UnscaledGame();
        ASSERT_TRUE(RunUntil([&] { return !figure || !figure->ActiveSelf(); }, 12));
        EXPECT_NEAR(engine::Time::UnscaledGame() - start, c.seconds, 0.1f);
    }
}

TEST_F(GhostMgrTest, DamageThatWaitsForItsBlowNeverHurtsTheNextOwnerOfTheId) {
    constexpr std::int16_t kChop = 1101;
    for (const float secondsAway : {0.2f, 0.0f}) {  // after a moment its figure is in the pool
        SCOPED_TRACE(secondsAway);
        MeetMonster(kEid);
        Hurt(kEid, 800, -100, kChop);
        Hear(MsgMapByeNotify{kEid});
        RunSeconds(secondsAway);
        const Handle<GhostBase> next = MeetMonster(kEid);
        RunSeconds(2);
        EXPECT_EQ(BasicInfoFacade::GetCacheHp(next.get()), 900);
        Hear(MsgMapByeNotify{kEid});
    }
}

TEST_F(GhostMgrTest, AModelThatArrivesLateNeverGoesToTheNextOwnerOfTheId) {
    MeetMonster(kEid, /*kind=*/2);
    Hear(MsgMapByeNotify{kEid});
    const Handle<GhostBase> lurker = MeetMonster(kEid, /*kind=*/3);
    ASSERT_TRUE(RunUntil([&] { return lurker->IsLoaded; }));
    RunSeconds(1);
    EXPECT_EQ(lurker->mModelPrefab()->Name(), "Monster_03(Clone)");
}

TEST_F(GhostMgrTest, WhatHappensToAPlayerWhileHisOutfitLoadsShowsWithIt) {
    constexpr int kShield = 3;
    OverrideQueries(R"(function GetSuitLiuGuagVal()
        return Core.GameDataLoad.Data:SetFloat(3):SetFloat(4):SetFloat(0):SetFloat(255):SetFloat(0)
    end)");
    MeetPlayer(kEid)->m_BuffEffectMgr->Update(1 << kShield);  // the next one comes from the pool
    RunSeconds(1);
    Hear(MsgMapByeNotify{kEid});
    RunSeconds(2);
    const auto wear = [](const char* kind, int item) {
        Hear(MsgEntityEquipChangeNotify{.eid = kEid, .type = Id(kind), .sid = item, .status = 1});
    };
    const struct {
        const char* name;
        std::function<void(GhostBase&)> meanwhile;
        std::function<bool(const GhostBase&)> shows;
    } cases[] = {
        {"another weapon", [&](GhostBase&) { wear("ItemProp.ItemType_Equip_Weapon", 211); },
         [](const GhostBase& player) {
             return player.Owner().Get<OutLookChange>()->curRHand->Name() == "Axe2(Clone)";
         }},
        {"another outfit", [&](GhostBase&) { wear("ItemProp.ItemType_Equip_Cloth", 301); },
         [](const GhostBase& player) {
             return player.mModelPrefab()->Name() == "Warrior2(Clone)";
         }},
        {"a mount",
         [](GhostBase& player) { player.SetEntityProp(FuncIdDefine::EP_attr_horse_ride_state, 1); },
         [](const GhostBase& player) {
             return HorseInfoMgr::Instance().GetRiseModelShowState(player.EID);
         }},
        {"death", [](GhostBase&) { Hurt(kEid, 0, -100); },
         [](const GhostBase& player) { return player.animator->Current().IsNamed("dieFrame"); }},
        {"a transformation",
         [](GhostBase& player) { player.changePlayerModel("Model/Player/Spirit", false); },
         [](const GhostBase& player) {
             return player.mModelPrefab()->Name() == "Spirit(Clone)" &&
                    player.Owner().Get<OutLookChange>()->curBody() == nullptr && player.IsLoaded;
         }},
        {"the light of his set",
         [](GhostBase& player) { player.SetEntityProp(FuncIdDefine::EP_attr_suit_effect_id, 1); },
         [](const GhostBase& player) {
             const auto* body = player.mModelPrefab()->Get<SwitchBodyMaterial>();
             return body->SkinMaterial->SharedMaterial() != body->GameMaterial.get();
         }},
        {"a shield", [](GhostBase& player) { player.m_BuffEffectMgr->Update(1 << kShield); },
         [](const GhostBase& player) {
             const auto shield = player.m_BuffEffectMgr->GetEffectObjs(kShield).at(0);
             const float height =
                 shield->GetTransform().Position().y - player.GetTransform().Position().y;
             return std::abs(height - player.GetHeight(/*useHeadtitle=*/true) / 2) < 0.01f;
         }},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        const Handle<GhostBase> player = MeetPlayer(kEid);
        ASSERT_EQ(player->mModelPrefab(), nullptr);
        c.meanwhile(*player);
        RunSeconds(4);
        EXPECT_TRUE(c.shows(*player));
        Hear(MsgMapByeNotify{kEid});
        RunSeconds(2);
    }
}

TEST_F(GhostMgrTest, PlayersWhoComeAndGoAtOnceLeaveNothingBehind) {
    const auto come = [] {
        for (std::uint16_t i = 0; i < 50; ++i) MeetPlayer(kEid + i);
    };
    const auto go = [] {
        for (std::uint16_t i = 0; i < 50; ++i)
            Hear(MsgMapByeNotify{static_cast<std::uint16_t>(kEid + i)});
    };
    come();
    RunSeconds(3);
    for (std::uint16_t i = 0; i < 50; ++i) {
        EXPECT_TRUE(Actors().GetGhostBaseByID(kEid + i)->IsLoaded);
    }
    go();
    RunSeconds(2);
    const int objects = engine::World::ObjectCount();
    for (const int frames : {0, 1, 5, 20}) {
        come();
        RunFrames(frames);
        go();
    }
    RunSeconds(3);
    EXPECT_EQ(Figures(), 0);
    EXPECT_EQ(engine::World::ObjectCount(), objects);
}

TEST_F(GhostMgrTest, AMonsterWithoutAModelGetsTheUsualOne) {
    const Handle<GhostBase> stranger = MeetMonster(kEid, /*kind=*/999);
    ASSERT_TRUE(RunUntil([&] { return stranger->mModelPrefab() != nullptr; }));
    OverrideQueries(R"(function onGetMonsterAnimData()
        return Core.GameDataLoad.Data:SetInt(0):SetInt(1):SetString("Model/Nothing"):SetInt(0) end)");
    const Handle<GhostBase> lost = MeetMonster(kEid + 1, /*kind=*/998);
    ASSERT_TRUE(RunUntil([&] { return lost->IsLoaded; }));
    EXPECT_EQ(lost->mModelPrefab()->Name(), "Monster_01(Clone)");
    TakeErrors();
}

TEST_F(GhostMgrTest, AMonsterWithoutClothesComesWithItsWeapon) {
    GhostBase* lurker = MeetMonster(kEid, /*kind=*/3);
    lurker->SetEntityPropByName("EntityProp.attr_m_weapon", 211);
    RunSeconds(1);
    EXPECT_TRUE(lurker->Owner().Get<OutLookChange>()->curRHand);
}

TEST_F(GhostMgrTest, ThePoolLendsIdleMonstersAndLetsGoOfOldAndDistantOnes) {
    GhostCacheMgr& pool = GhostCacheMgr::Instance();
    pool.Clear();
    const Handle<GhostBase> near = MeetMonster(kEid);
    ASSERT_TRUE(RunUntil([&] { return near->IsLoaded; }));
    Hear(MsgMapByeNotify{kEid});
    EXPECT_NE(MeetMonster(kEid + 1, 1, /*cells=*/204), near.get()) << "it is still shown";
    RunFrames(2);
    EXPECT_NE(MeetMonster(kEid + 2, /*kind=*/2), near.get());
    EXPECT_EQ(MeetMonster(kEid + 3), near.get());
    EXPECT_NE(near->mModelPrefab(), nullptr);

    Hear(MsgMapByeNotify{kEid + 1});  // 51 units away
    Hear(MsgMapByeNotify{kEid + 3});
    RunSeconds(9.5f);
    EXPECT_EQ(pool.Count(), 1);
    EXPECT_TRUE(near);
    RunSeconds(1);
    EXPECT_EQ(pool.Count(), 0);
    EXPECT_FALSE(near);
}

TEST_F(GhostMgrTest, AWalkMayRemoveActorsAndClearingSparesTheLocalPlayer) {
    for (std::uint16_t i = 0; i < 4; ++i) MeetPlayer(kEid + i);
    RunScript("removed = 0 ListenTo('onGhostRemove', function() removed = removed + 1 end)");
    Actors().ForeachGhostWithTypeWithoutPlayer(GhostType::GHOST_TYPE_PLAYER,
                                               [](const Ghost* ghost) {
                                                   if (ghost->EID % 2 == 0)
                                                       Actors().RemoveGhost(ghost->EID, 0);
                                               });
    EXPECT_EQ(Actors().GetGhostsByType(GhostType::GHOST_TYPE_PLAYER).size(), 3u);
    RunScript(R"(met = 0
        local byId = {}
        for _, ghost in ipairs(Core.GhostMgr.Instance:GetGhostsByType(501)) do
            byId[ghost.EID] = ghost
        end
        Core.GhostFacade.ForeachGhostBaseDic(byId, function(ghost)
            met = met + (ghost and 1 or 10)  -- the local player is no GhostBase
        end))");
    EXPECT_EQ(Eval("met"), "12");

    Actors().clear();
    RunFrames(2);
    EXPECT_EQ(Eval("removed"), "2");
    EXPECT_EQ(Figures(), 0);
    EXPECT_TRUE(Actors().GetGhosts().empty());
    EXPECT_NE(Actors().GetGhost(GhostMgr::PlayerEid()), nullptr);
}

TEST_F(GhostMgrTest, HealthChangesAreShownAtOnceOrWaitForTheirBlows) {
    GhostBase* monster = MeetMonster(kEid);
    RunScript(R"(shown = {} ListenTo("onGhostBasicInfoChanged", function(_, kind, before, now)
        if kind == Core.HealthInfoType.CacheHp then shown[#shown + 1] = now - before end end))");
    Hurt(kEid, 1000, +500);
    EXPECT_EQ(Eval("table.concat(shown, ' ')"), "100") << "a heal ends at the maximum";

    Hurt(kEid, 800, -200, /*skill=*/1111);  // of two hits
    EXPECT_EQ(BasicInfoFacade::GetRealHp(monster), 800);
    EXPECT_EQ(monster->LastAttackMe, GhostMgr::PlayerEid());
    EXPECT_EQ(Eval("#shown"), "1");
    RunSeconds(2);
    EXPECT_EQ(Eval("table.concat(shown, ' ')"), "100 -80 -120");
}

TEST_F(GhostMgrTest, AJumpEndsAWalkWhereTheServerSays) {
    const struct {
        const char* how;
        bool isMonster;
    } cases[] = {{"SceneProp.Avatar_Fly", false},
                 {"SceneProp.Avatar_Teleport", false},
                 {"SceneProp.Avatar_FS_Teleport", false},
                 {"SceneProp.Avatar_HitBack", true}};
    std::uint16_t eid = kEid;
    for (const auto& c : cases) {
        SCOPED_TRACE(c.how);
        GhostBase* actor = c.isMonster ? MeetMonster(++eid) : MeetPlayer(++eid);
        Hear(MsgsyncEntitySpeedNotify{eid, 250});
        EXPECT_EQ(actor->MoveSpeed(), 4.75f);
        RunSeconds(2);
        Hear(MsgEntityMoveNotify{eid, Id("SceneProp.Avatar_Run"), East(30), kY, 0});
        RunSeconds(0.2f);
        Hear(MsgEntityMoveNotify{eid, Id(c.how), East(-8), kY, 0});
        RunSeconds(1);
        EXPECT_LT(glm::distance(actor->GetTransform().Position(), Ground({East(-8), kY})), 0.01f);
    }
}

TEST_F(GhostMgrTest, TextsOfUnknownActorsAreNotTakenForThePlayers) {
    Hear(MsgMeetEntityExStrNotify{kEid, {{90, "theirs"}}});
    EXPECT_EQ(PlayerInfoMgr::Instance().GetEntityAttrStr(90), "");
}

TEST_F(GhostMgrTest, RulesOfDamageNumbersAreDroppedByLevel) {
    const auto rules = [] {
        return fmt::format("{} {} {}", Actors().GetFlyNumberInfo(1, 2, 3),
                           Actors().GetFlyNumberInfo(1, 5, 3), Actors().GetFlyNumberInfo(6, 2, 3));
    };
    for (const auto& [source, target] : {std::pair(1, 2), {1, 5}, {6, 2}}) {
        Actors().SetFlyNumberInfo(source, target, 3, 4);
    }
    Actors().SetFlyNumberInfo(1, 2, -1, 0);
    EXPECT_EQ(rules(), "-1 4 4");
    Actors().SetFlyNumberInfo(1, -1, 0, 0);
    EXPECT_EQ(rules(), "-1 -1 4");
    Actors().SetFlyNumberInfo(-1, 0, 0, 0);
    EXPECT_EQ(rules(), "-1 -1 -1");
}

TEST_F(GhostMgrTest, MonstersAreLimitedByNumberAndRangeButBossesNever) {
    const auto shown = [] {
        RunSeconds(0.7f);
        std::string list;
        for (int i = 0; i < 4; ++i) {
            const SceneObject* model = Actors().GetGhostShowModel(kEid + i);
            list += model->Layer() == engine::Layers::Number("DisRender") ? '-' : '+';
        }
        return list;
    };
    Actors().SetVisibleMonster(false);
    MeetMonster(kEid, 1, 20);
    MeetMonster(kEid + 1, 1, 10);
    MeetMonster(kEid + 2, 1, 61);
    MeetMonster(kEid + 3, /*kind=*/4, 70);
    EXPECT_EQ(shown(), "---+");
    Actors().SetVisibleMonster(true);
    EXPECT_EQ(shown(), "++-+");
    GhostModelHide::setMonsterMaxCount(1);
    EXPECT_EQ(shown(), "-+-+");
    Hear(MsgEntityMoveNotify{kEid, Id("SceneProp.Avatar_Fly"), East(4), kY, 0});
    EXPECT_EQ(shown(), "-+-+") << "another has to be nearer by two units";
    Hear(MsgEntityMoveNotify{kEid, Id("SceneProp.Avatar_Fly"), East(1), kY, 0});
    EXPECT_EQ(shown(), "+--+");
}

TEST_F(GhostMgrTest, EffectsOfOthersFollowTheirSwitch) {
    SceneObject& early = SceneObject::Create();
    SceneObject& spark = SceneObject::Create("Spark", &early.GetTransform());
    SceneObject& late = SceneObject::Create();
    Actors().AddToOtherEffects(&early);
    Actors().SetOtherEffectsVisibility(false);
    Actors().AddToOtherEffects(&late);
    EXPECT_EQ(engine::Layers::Name(spark.Layer()), "DisRender");
    Actors().RemoveFromOtherEffects(&late);
    Actors().SetOtherEffectsVisibility(true);
    EXPECT_EQ(engine::Layers::Name(spark.Layer()), "Default");
    EXPECT_EQ(engine::Layers::Name(late.Layer()), "DisRender");
}

TEST_F(GhostMgrTest, AnActorsOwnPoolSkipsDestroyedObjects) {
    SceneObject& gone = SceneObject::Create();
    SceneObject& kept = SceneObject::Create();
    for (SceneObject* object : {&gone, &kept}) GhostCacheFacade::PushCache(Hero(), "lamp", object);
    EXPECT_FALSE(kept.ActiveSelf());
    engine::DestroyNow(&gone);
    EXPECT_EQ(GhostCacheFacade::PopCache(Hero(), "lamp"), &kept);
    EXPECT_TRUE(kept.ActiveSelf());
    EXPECT_EQ(GhostCacheFacade::PopCache(Hero(), "lamp"), nullptr);
}

}  // namespace
}  // namespace game
