#pragma once

#include "actor/GhostBase.h"
#include "net/messages/MessageFields.h"
#include "net/messages/SceneMessages.h"
#include "net/socket/NetManager.h"
#include "tests/control/PlayerTest.h"

namespace game {

/// Scene messages that the test writes itself, about ids that the local server does not use.
class SceneTest : public PlayerTest {
protected:
    static constexpr std::uint16_t kEid = 60001;  // also beyond a signed 16-bit number
    static constexpr auto kX = static_cast<std::int16_t>(kMeadow.x);
    static constexpr auto kY = static_cast<std::int16_t>(kMeadow.y);

    static GhostMgr& Actors() { return GhostMgr::Instance(); }

    /// Delivers a message inside the call.
    template <class Message>
    static void Hear(const Message& message) {
        const auto packet = std::make_shared<MsgPacket>();
        packet->PushBegin(Message::Category, Message::Id);
        Push(*packet, message);
        packet->msgCate = Message::Category;
        packet->msgID = Message::Id;
        NetManager::Instance()->Dispatch(packet);
    }

    // These put it `cells` east of the player.
    static GhostBase* MeetMonster(std::uint16_t eid, std::uint16_t kind = 1, int cells = 12) {
        Hear(MsgMapMeetMonsterNotify{eid, kind, "Beast", 1000, 900, 0, East(cells), kY});
        return Actors().GetGhostBaseByID(eid);
    }
    static GhostBase* MeetPlayer(std::uint16_t eid, int cells = 12, const char* name = "Bran") {
        Hear(MsgMapMeetPlayerNotifyEx{.eid = eid,
                                      .staticid = 1,
                                      .maxhp = 100,
                                      .hp = 100,
                                      .name = name,
                                      .posx = East(cells),
                                      .posy = kY});
        return Actors().GetGhostBaseByID(eid);
    }
    static GhostBase* MeetPerson(std::uint16_t eid, int cells = 12) {
        Hear(MsgMapMeetNPCNotify{eid, 3, "", 9, East(cells), kY});
        return Actors().GetGhostBaseByID(eid);
    }
    static std::int16_t East(int cells) { return static_cast<std::int16_t>(kX + cells); }

    /// Counts the active objects of the test's actors, registered or not.
    static int Figures() {
        return static_cast<int>(
            std::ranges::count_if(Actors().Owner().AllInChildren<Ghost>(),
                                  [](const auto& ghost) { return ghost->EID >= kEid; }));
    }
};

}  // namespace game
