// Feeds generated scene messages to the running game: for unknown, dead and doubled ids, in any
// order, cut short and with any values, also while maps and models load. After each round the
// server takes leave of every id, and then no figure, plate or packet may be left.
//
//     fuzz_actors                 a few rounds, the same in every run
//     fuzz_actors SECONDS [SEED]  rounds until that much real time has passed
#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <chrono>
#include <cstdlib>
#include <limits>
#include <string>
#include <string_view>
#include <vector>

#include "actor/registry/GhostMgr.h"
#include "actor/titles/HeadTitleBase.h"
#include "app/Classes.h"
#include "core/events/DataPacketPool.h"
#include "core/frame/GameStateMgr.h"
#include "engine/base/Random.h"
#include "net/messages/MessageTable.h"
#include "net/messages/MsgPacket.h"
#include "net/messages/SceneMessages.h"
#include "net/socket/NetManager.h"
#include "resource/pools/CacheObjects.h"
#include "tests/support/ClientTest.h"
#include "ui/framework/windows/UINameEnum.h"
#include "world/map/ClientAndServerCoordinateConverter.h"
#include "world/map/GameSceneManager.h"

namespace game {
namespace {

constexpr int kShortRunRounds = 3;
constexpr int kMessagesPerRound = 2500;
constexpr int kFirstEid = 60000;  // beyond those of the local server
constexpr int kEids = 14;

int runSeconds = 0;
std::uint32_t seed = 1;

/// Makes the fields of a message from their names and kinds: mostly values that mean something to
/// the sample, since only those get far.
class Generator {
public:
    explicit Generator(std::uint32_t roundSeed) : dice_(roundSeed) {}

    bool Chance(int percent) { return dice_.Range(0, 100) < percent; }
    int Below(std::size_t end) { return dice_.Range(0, static_cast<int>(end)); }
    template <class List>
    auto OneOf(const List& list) {
        return list[static_cast<std::size_t>(Below(std::size(list)))];
    }

    std::string Payload(const MessageShape& message) {
        MsgPacket packet;
        packet.PushBegin(MC_Scene, 0);
        for (const FieldShape& field : message.fields) Write(packet, field);
        std::string bytes(packet.Payload());
        if (Chance(6)) bytes.resize(static_cast<std::size_t>(Below(bytes.size())));
        if (Chance(2)) std::ranges::generate(bytes, [this] { return dice_.Next(); });
        return bytes;
    }

    /// Where the local player was last seen, in cells.
    engine::Vector2 centre{0};

private:
    void Write(MsgPacket& packet, const FieldShape& field) {
        const int count = field.isList ? Below(5) : 1;
        if (field.isList) packet.PushShort(static_cast<std::int16_t>(Chance(3) ? Wild() : count));
        for (int i = 0; i < count; ++i) {
            if (field.kind == FieldKind::Record) {
                for (const FieldShape& inner : RecordFields(field.record)) Write(packet, inner);
            } else if (field.kind == FieldKind::String || field.kind == FieldKind::MsgBuffer) {
                packet.PushString(Text());
            } else {
                WriteNumber(packet, field.kind, Chance(8) ? Wild() : Plausible(field.name));
            }
        }
    }

    static void WriteNumber(MsgPacket& packet, FieldKind kind, std::int64_t value) {
        switch (kind) {
            case FieldKind::Byte:
                return packet.PushByte(static_cast<std::uint8_t>(value));
            case FieldKind::Int16:
            case FieldKind::Uint16:
                return packet.PushShort(static_cast<std::int16_t>(value));
            case FieldKind::Int64:
                return packet.PushInt64(value);
            default:
                return packet.PushInt(static_cast<std::int32_t>(value));
        }
    }

    std::int64_t Wild() {
        using Long = std::numeric_limits<std::int64_t>;
        constexpr std::int64_t kEdges[] = {0,           -1,          -2,         -37,
                                           32767,       32768,       65535,      0x7FFF'FFFF,
                                           0x8000'0000, Long::max(), Long::min()};
        if (Chance(60)) return OneOf(kEdges);
        return static_cast<std::int64_t>(std::uint64_t{dice_.Next()} << 32 | dice_.Next());
    }

    std::int64_t Plausible(std::string_view name) {
        constexpr int kStaticIds[] = {1, 1, 2, 2, 3, 4, 5, 11, 501, 1212, 40057};
        constexpr int kSkills[] = {1101, 1111, 1112, 1201, 1211, 1212,
                                   1302, 2001, 2011, 2012, 3001};
        constexpr int kItems[] = {0, 201, 202, 211, 213, 301, 302, 401, 501};
        constexpr int kScenes[] = {1001, 1001, 1001, 1002, 1003, 1004, 77};
        const auto is = [name](std::initializer_list<std::string_view> names) {
            return std::ranges::find(names, name) != names.end();
        };
        if (is({"eid", "eidSrc", "eidTgt", "srcid", "ownerid", "ownereid", "tgteid", "EntityID"})) {
            return Chance(15) ? GhostMgr::PlayerEid() : kFirstEid + Below(kEids);
        }
        if (is({"staticid", "did"})) return OneOf(kStaticIds);
        if (is({"skillid"})) return OneOf(kSkills);
        if (is({"cloth", "weapon", "weapon2", "wings", "sid"})) return OneOf(kItems);
        if (is({"sceneid"})) return OneOf(kScenes);
        if (name.ends_with("x") && !name.starts_with("max")) return Near(centre.x);
        if (is({"posy", "bossposy", "tgty"})) return Near(centre.y);
        if (is({"type"})) return Below(82);  // property ids, item types and kinds of hit
        if (is({"movetype"})) return Chance(50) ? 2 : Below(15);
        if (is({"hp", "maxhp"})) return Chance(20) ? 0 : Below(300);
        if (is({"damage"})) return 20 - Below(200);
        if (is({"dir"})) return Below(36);
        if (is({"data"}) && Chance(30))
            return Chance(50) ? kFirstEid + Below(kEids) : OneOf(kItems);
        return Below(Chance(60) ? 3 : 400);
    }

    std::int64_t Near(float cell) { return engine::ToInt(cell) + Below(61) - 30; }

    std::string Text() {
        constexpr const char* kTexts[] = {"",     "Ann",          "<color=#f00>",    "{0}{1",
                                          "%s%n", "\xff\xfe\xc3", "a\r\n<<size=999>"};
        return Chance(3) ? std::string(3000, 'W') : OneOf(kTexts);
    }

    engine::Random dice_;
};

class ActorsFuzz : public ClientTest {
protected:
    ActorsFuzz() : ClientTest(Stage::InGame) {
        Server("life off");
        // All that the actor manager and the scripts of the scene read; arrivals come more often.
        for (const int id : {6,  17, 17, 17, 18, 24,  26,  28,  28,  29,  29,  38,  39,  48,
                             49, 49, 49, 50, 50, 50,  52,  52,  52,  53,  54,  55,  56,  58,
                             66, 67, 71, 81, 82, 264, 268, 270, 270, 271, 272, 273, 288, 288}) {
            messages_.push_back(&ShapeOf(id));
        }
    }

    static const MessageShape& ShapeOf(int id) {
        return *std::ranges::find(AllMessages(), MC_Scene << 16 | id, &MessageShape::key);
    }

    static void Hear(int id, std::string_view payload) {
        const auto packet = std::make_shared<MsgPacket>();
        packet->PushBegin(MC_Scene, static_cast<std::int16_t>(id));
        for (const char byte : payload) packet->PushNumber(byte);
        packet->msgCate = MC_Scene;
        packet->msgID = static_cast<std::int16_t>(id);
        NetManager::Instance()->Dispatch(packet);
    }

    void Feed(Generator& generator) {
        // A scene that does not exist is left soon, or its load would end at the login.
        const auto isLost = [] {
            const int scene = GameSceneManager::Instance().SceneId();
            return scene < 1001 || scene > 1004;
        };
        for (int i = 0; i < kMessagesPerRound || isLost(); ++i) {
            if (const Ghost* player = GhostMgr::Instance().Player()) {
                generator.centre = ClientAndServerCoordinateConverter::ClientToServer(
                    player->GetTransform().Position());
            }
            const bool entersScene = generator.Below(isLost() ? 60 : 700) == 0;
            const MessageShape& message =
                entersScene ? ShapeOf(MsgMapSelfEnterNotify::Id) : *generator.OneOf(messages_);
            Hear(message.key & 0xFFFF, generator.Payload(message));
            if (generator.Chance(20)) RunFrames(generator.Chance(4) ? 30 : 1);
        }
    }

    /// One farewell for each actor, and then the time that the longest corpse lies.
    static void TakeLeave() {
        GhostMgr::Instance().ForeachGhostWithoutPlayer([](const Ghost* ghost) {
            const auto eid = static_cast<std::uint16_t>(ghost->EID);
            if (eid != 0) Hear(MsgMapByeNotify::Id, {reinterpret_cast<const char*>(&eid), 2});
        });
        RunSeconds(7);
    }

    /// Whatever the real server has announced meanwhile may be there.
    static void ExpectNothingLeft() {
        GhostMgr& actors = GhostMgr::Instance();
        int plates =
            actors.Player() != nullptr && actors.Player()->GetComp<HeadTitleBase>() ? 1 : 0;
        for (const auto& ghost : actors.Owner().AllInChildren<Ghost>()) {
            EXPECT_TRUE(actors.GetGhost(ghost->EID) == ghost.get() && ghost->EID > 0 &&
                        ghost->EID < kFirstEid)
                << "left behind: " << ghost->EID << " of kind "
                << static_cast<int>(ghost->GhostType);
            plates += ghost->GetComp<HeadTitleBase>() != nullptr ? 1 : 0;
        }
        EXPECT_EQ(std::ranges::count_if(CacheObjects::mTitles(),
                                        [](const auto& plate) { return plate.ID >= 0; }),
                  plates);
    }

    /// Bad data may be reported. A script error or an exception is a fault.
    void ExpectNoFailures() {
        for (const std::string& error : TakeErrors()) {
            const auto reports = [&](std::string_view text) {
                return error.find(text) != std::string::npos;
            };
            // A list that is cut short; the files of a scene that does not exist.
            constexpr std::array kExpected = {"ends after", "Scenes//", "Load Scene Error"};
            if (std::ranges::none_of(kExpected, reports)) ADD_FAILURE() << error;
        }
    }

private:
    std::vector<const MessageShape*> messages_;
};

TEST_F(ActorsFuzz, NoCrashAndNoFigureLeftBehind) {
    using Clock = std::chrono::steady_clock;
    const Clock::time_point end = Clock::now() + std::chrono::seconds(runSeconds);
    const int packets = DataPacketPool::Count();
    std::uint32_t rounds = 0;
    for (; !HasFailure() && (runSeconds > 0 ? Clock::now() < end : rounds < kShortRunRounds);
         ++rounds) {
        SCOPED_TRACE(fmt::format("seed {}, round {}", seed, rounds));
        Generator generator(seed * 1'000'003 + rounds);
        Feed(generator);
        TakeLeave();
        ExpectNothingLeft();
        ExpectNoFailures();
    }
    fmt::print("{} rounds, {} messages\n", rounds, rounds * kMessagesPerRound);

    // The real server takes over again, and the game is playable.
    Server("goto 1002");
    RunSeconds(15);
    EXPECT_EQ(GameStateMgr::getState(), GameState::InGame);
    EXPECT_TRUE(IsShown(UINameEnum::InGameUI));
    EXPECT_LE(DataPacketPool::Count(), packets);
    ExpectNoFailures();
}

}  // namespace
}  // namespace game

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    if (argc > 1) game::runSeconds = std::atoi(argv[1]);
    if (argc > 2) game::seed = static_cast<std::uint32_t>(std::atoi(argv[2]));
    game::DescribeClasses();
    return game::ClientTest::SamplePackage().empty() ? 1 : RUN_ALL_TESTS();
}
