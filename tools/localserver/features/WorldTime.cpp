#include "localserver/features/WorldTime.h"

#include <cstdint>

#include "localserver/Clock.h"
#include "localserver/game/Scenes.h"
#include "localserver/wire/Messages.h"

namespace game::server {

WorldTime::WorldTime(const Services& services) {
    services.scenes.OnEnterGame([&clock = services.clock](const Player& player) {
        player.connection->Send(
            MsgSyncWorldTimeNotify{.nowtime = static_cast<std::int32_t>(clock.Now())});
    });
}

}  // namespace game::server
