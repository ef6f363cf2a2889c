#include "localserver/features/Heartbeat.h"

#include "localserver/Control.h"
#include "localserver/game/Router.h"
#include "localserver/wire/Messages.h"

namespace game::server {

Heartbeat::Heartbeat(const Services& services) {
    services.router.On<MsgPing>(Stage::Connected, [this](Connection& connection, const MsgPing&) {
        if (answersPings_) connection.Send(MsgPong{});
    });
    services.control.OnSwitch("pongs", [this](bool on) { answersPings_ = on; });
}

}  // namespace game::server
