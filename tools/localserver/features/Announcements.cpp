#include "localserver/features/Announcements.h"

#include <cstdint>
#include <string>

#include "localserver/Control.h"
#include "localserver/game/Scenes.h"
#include "localserver/wire/Messages.h"

namespace game::server {

Announcements::Announcements(const Services& services) {
    services.control.On("announce", [&scenes = services.scenes](const std::string& text) {
        constexpr std::int16_t kSystemNotice = 1;
        for (const Player& player : scenes.Players()) {
            player.connection->Send(
                MsgSyncFloatNoticeNotify{.type = kSystemNotice, .basestring = text});
        }
        return "ok";
    });
}

}  // namespace game::server
