#include "localserver/features/Announcements.h"

#include <fmt/format.h>

#include "localserver/Control.h"
#include "localserver/game/Scenes.h"
#include "localserver/wire/Messages.h"

namespace game::server {

Announcements::Announcements(const Services& services)
    : accounts_(services.accounts), scenes_(services.scenes), sim_(services.sim) {
    services.control.On("announce", [this](const std::string& text) {
        for (const Player& player : scenes_.Players()) Tell(player, text);
        return "ok";
    });
    services.sim.Every(1, [this] { TellOfSaving(); });
}

void Announcements::TellOfSaving() {
    const std::string reason = accounts_.WhyNotSaved();
    for (const Player& player : scenes_.Players()) {
        if (sim_.Now() < player.entity.safeUntil) continue;  // the loading window may hide it
        const std::int64_t character = player.character.id;
        if (reason.empty()) {
            if (worried_.erase(character) > 0) Tell(player, "Your progress is being saved again.");
        } else if (worried_.insert(character).second) {
            Tell(player, fmt::format("Your progress is not being saved: {}.", reason));
        }
    }
}

void Announcements::Tell(const Player& player, const std::string& text) {
    constexpr std::int16_t kSystemNotice = 1;
    player.connection->Send(MsgSyncFloatNoticeNotify{.type = kSystemNotice, .basestring = text});
}

}  // namespace game::server
