#include <gtest/gtest.h>

#include "actor/bridge/GhostFlyingObjFacade.h"
#include "actor/bridge/GhostItemFacade.h"
#include "actor/bridge/GhostLeapFacade.h"
#include "actor/bridge/GhostPetFacade.h"
#include "actor/bridge/ILGhostBaseBridge.h"
#include "actor/bridge/SummonMgrFacade.h"
#include "combat/auto/FetchItemManager.h"
#include "control/targeting/TargetJudgeTool.h"
#include "core/events/DataPacketPool.h"
#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "tests/actor/registry/SceneTest.h"

namespace game {
namespace {

using engine::Handle;
using engine::SceneObject;

class BridgeTest : public ClientTest {
protected:
    BridgeTest()
        : ClientTest(Stage::Title, {{"hot_fix_file/Res/Code/Leap.part.lua", R"(
        local Bare = class("Hotfix.Bare")
        function Bare:SetGhostBase(ghost, initialize, destroy, onDestroy)
            self.ghost, self.initialize = ghost, initialize
        end
        function Bare:Initialize(packet) self.initialize(packet) end
        function Bare:AddHeadTitle(base) return false end
        local Shy = class("Hotfix.Shy", Bare)
        function Shy:get_ShowName() return "Nobody" end
        function Shy:IgnoreClick(base) return not base() end
        local Broken = class("Hotfix.Broken", Bare)
        function Broken:get_ShowName() return 7 end
        function Broken:IgnoreClick(base) end
        function Broken:BeforeDispose(seconds)
            self.ghost:playAction(GhostActionType.Die)
            error("as asked")
        end
        class("Hotfix.Empty"))"}}) {}

    static ILGhostBaseBridge& Make(const char* className) {
        auto& actor = SceneObject::Create().Add<ILGhostBaseBridge>();
        actor.InitializeDerive(className, ILGhostBaseBridge::Creation{7, 8, "Given"}.ToPacket());
        return actor;
    }
};

TEST_F(BridgeTest, AMethodOfTheModuleTakesThePlaceOfTheBasesAndMayCallIt) {
    ILGhostBaseBridge& bare = Make("Hotfix.Bare");
    EXPECT_EQ(bare.EID, 7);
    EXPECT_EQ(bare.GetStaticID(), 8);
    EXPECT_EQ(bare.ShowName(), "Given");
    EXPECT_FALSE(bare.IgnoreClick());
    EXPECT_EQ(Make("Hotfix.Shy").ShowName(), "Nobody");
    EXPECT_TRUE(Make("Hotfix.Shy").IgnoreClick());
    EXPECT_EQ(Make("Hotfix.Broken").ShowName(), "Given");
    EXPECT_FALSE(Make("Hotfix.Broken").IgnoreClick());
    EXPECT_EQ(TakeErrors().size(), 1u);
    EXPECT_THROW(Make("Hotfix.Empty"), engine::LuaError);

    // They go also without a method BeforeDispose, and when it fails.
    for (const Handle<ILGhostBaseBridge> removed : {&bare, &Make("Hotfix.Broken")}) {
        removed->DestroyWithTime(0);
        RunFrames(2);
        EXPECT_FALSE(removed);
    }
    const std::vector<std::string> errors = TakeErrors();
    ASSERT_EQ(errors.size(), 1u);
    EXPECT_NE(errors[0].find("as asked"), std::string::npos) << errors[0];
}

using HotfixActorsTest = SceneTest;

TEST_F(HotfixActorsTest, ADropIsAskedForOnceWhenThePlayerComesNear) {
    Server("drop 501 20 0");
    RunSeconds(2);
    const Handle<Ghost> drop = Actors().GetGhostsByType(GhostType::GHOST_TYPE_MAP_ITEM).at(0);
    EXPECT_EQ(GhostItemFacade::GetItemId(drop.get()), 501);
    EXPECT_EQ(Sent("MsgFetchItemRequest"), 0);
    MovementFacade::StartAutoMoveTo(Hero(), drop->GetTransform().Position());
    EXPECT_TRUE(RunUntil([&] { return !drop; }));
    EXPECT_EQ(Sent("MsgFetchItemRequest"), 1);
    EXPECT_NE(Server("bag").find(":501:1;"), std::string::npos);
}

TEST_F(HotfixActorsTest, ARefusedDropStaysAndReleasesTheAutomaticPickUp) {
    std::vector<std::int64_t> released;
    EventManager::Instance().RegistEvent(
        EventNameDefine::EVENT_PLAYER_FETCH_ITEM, "test",
        EventHandler1::Closure([&](std::int64_t eid) { released.push_back(eid); }));
    Server("fillbag");
    Server("drop 504 2 0");
    RunSeconds(8);
    const Handle<Ghost> drop = Actors().GetGhostsByType(GhostType::GHOST_TYPE_MAP_ITEM).at(0);
    EXPECT_EQ(Sent("MsgFetchItemRequest"), 1);
    EXPECT_EQ(released, std::vector<std::int64_t>{drop->EID});
}

TEST_F(HotfixActorsTest, ADropWaitsForTheServersHeroToCatchUp) {
    Server("drop 502 20 0");
    RunSeconds(2);
    const Handle<Ghost> drop = Actors().GetGhostsByType(GhostType::GHOST_TYPE_MAP_ITEM).at(0);
    Hero()->GetTransform().SetPosition(drop->GetTransform().Position());  // the server hears later
    ASSERT_TRUE(RunUntil([this] { return Sent("MsgFetchItemRequest") == 1; }, 1));
    RunFrames(3);
    EXPECT_EQ(FetchItemManager::Instance().RemainFetchCount(), 1);
    EXPECT_TRUE(RunUntil([&] { return !drop; }, 2));
    EXPECT_EQ(Sent("MsgFetchItemRequest"), 2);
    EXPECT_EQ(Notices().find("too far"), std::string::npos);
}

TEST_F(HotfixActorsTest, OnlyATapIsToldThatADropIsOutOfReach) {
    Server("drop 502 2 0");
    Server("delay 20");
    RunSeconds(2);
    const Handle<Ghost> drop = Actors().GetGhostsByType(GhostType::GHOST_TYPE_MAP_ITEM).at(0);
    const MsgFetchItemResponse refusal{.errcode = 401,
                                       .eid = static_cast<std::uint16_t>(drop->EID)};
    Hear(refusal);
    EXPECT_EQ(Notices(), "");
    TargetJudgeTool::Instance().OnPressSceneGetGhost(drop->GetTransform().Position());
    Hear(refusal);
    EXPECT_EQ(Notices(), "That is too far away.;");
}

TEST_F(HotfixActorsTest, AShotFliesFromTheShooterToItsGoalInItsLifeTime) {
    const engine::Vector3 goal = Position() + engine::Vector3(9, 1, 0);
    const int request = DataPacketPool::newDataPacket();
    DataPacketPool::SetString(request, "Skill/Spark#200");
    for (int axis = 0; axis < 3; ++axis) DataPacketPool::SetFloat(request, goal[axis]);
    DataPacketPool::SetObject(request, &Hero()->Owner());
    DataPacketPool::SetInt(request, 1201);
    DataPacketPool::SetShort(request, 5);
    const int packets = DataPacketPool::Count();

    Handle<Ghost> shot;
    Actors().CreateFlyingObj(
        &Hero()->Owner(),
        GhostMgr::FlyingObjCallback::Closure([&](SceneObject* object, int notice) {
            shot = object->Get<Ghost>();
            EXPECT_EQ(DataPacketPool::GetInt(notice, 0), 1201);
            EXPECT_EQ(DataPacketPool::GetShort(notice, 1), 5);
        }),
        request);
    ASSERT_TRUE(shot);
    EXPECT_EQ(DataPacketPool::Count(), packets);
    EXPECT_EQ(shot->EID & 0xFFFF, 0);
    EXPECT_GT(shot->GetTransform().Position().y, Position().y + 0.5f);

    RunSeconds(GhostFlyingObjFacade::GetFlyingObjLifeTime(shot.get()) + 0.05f);
    EXPECT_LT(glm::distance(shot->GetTransform().Position(), goal), 0.01f);
    EXPECT_EQ(Actors().GetGhost(shot->EID), nullptr);
    EXPECT_TRUE(RunUntil([&] { return !shot; }, 1));
}

TEST_F(HotfixActorsTest, APetKnowsItsOwnerAndFollowsOnTheServersWord) {
    Server("pet 1");
    Server("life on");
    RunSeconds(1);
    const Handle<Ghost> pet = Actors().GetGhostsByType(GhostType::GHOST_TYPE_PET).at(0);
    EXPECT_EQ(GhostPetFacade::GetPetOwnerEid(pet.get()), GhostMgr::PlayerEid());
    MovementFacade::StartAutoMoveTo(Hero(), Ground({East(30), kY}));
    RunSeconds(5);
    EXPECT_NE(pet->mModelPrefab(), nullptr);
    EXPECT_LT(glm::distance(pet->GetTransform().Position(), Position()), 4);
}

TEST_F(HotfixActorsTest, ASummonStrikesForItsOwnerAndGoesWithIt) {
    MeetPlayer(kEid);
    MeetMonster(kEid + 2, 1, /*cells=*/-20);
    Hear(MsgMapMeetDogNotify{.eid = kEid + 1,
                             .did = 1,
                             .ownername = "Bran",
                             .maxhp = 9,
                             .hp = 9,
                             .posx = East(14),
                             .posy = kY});
    Hear(MsgsyncEntitySpeedNotify{kEid + 1, 250});
    const Handle<GhostBase> summon = SummonMgrFacade::GetSummonById(kEid);
    ASSERT_TRUE(RunUntil([&] { return summon->IsLoaded; }));

    Hear(MsgDogUseSkillNotify{kEid, kEid + 2, 3001, 1});
    RunSeconds(4);
    EXPECT_EQ(summon->GetSkillID(), 3001);
    EXPECT_LT(glm::distance(summon->GetTransform().Position(), Ground({East(-20), kY})), 2.5f);

    Hear(MsgMapByeNotify{kEid});
    RunFrames(2);
    EXPECT_FALSE(summon);
    EXPECT_FALSE(SummonMgrFacade::ContainSummonById(kEid));
}

TEST_F(HotfixActorsTest, ALeapLandsOnItsCellUnlessItIsEnded) {
    GhostBase* leaper = MeetPlayer(kEid);
    int landings = 0;
    const auto leap = [&](int cells) {
        GhostLeapFacade::CustomLeap(leaper, East(cells), kY, 3, 1,
                                    engine::Action::Closure([&] { ++landings; }));
        RunSeconds(0.7f);
        EXPECT_TRUE(leaper->CheckGhostState(GhostStateType::Jumping));
    };
    leap(-12);
    EXPECT_GT(leaper->GetTransform().Position().y, Position().y + 2);
    RunSeconds(1);
    EXPECT_LT(glm::distance(leaper->GetTransform().Position(), Ground({East(-12), kY})), 0.01f);
    leap(12);
    GhostLeapFacade::ClearLeapState(leaper);
    RunSeconds(1);
    EXPECT_EQ(landings, 1);
    EXPECT_FALSE(leaper->CheckGhostState(GhostStateType::Jumping));
}

}  // namespace
}  // namespace game
