#include "localserver/features/Monsters.h"

#include <cstddef>
#include <cstdint>

#include "localserver/game/Scenes.h"
#include "localserver/wire/Messages.h"

namespace game::server {

Monsters::Monsters(const Services& services) {
    services.scenes.OnEnterScene([&monsters = services.world.monsters](const Player& player) {
        for (std::size_t i = 0; i < monsters.size(); ++i) {
            const Monster& monster = monsters[i];
            if (monster.place.scene != player.character.scene) continue;
            player.connection->Send(
                MsgMapMeetMonsterNotify{.eid = static_cast<std::uint16_t>(i + 1),
                                        .staticid = monster.kind,
                                        .name = monster.name,
                                        .maxhp = monster.health,
                                        .hp = monster.health,
                                        .dir = monster.place.direction,
                                        .posx = monster.place.x,
                                        .posy = monster.place.y});
        }
    });
}

}  // namespace game::server
