#include "localserver/features/Functions.h"

#include <fmt/format.h>

#include <string>
#include <utility>

#include "localserver/game/Router.h"
#include "localserver/game/Scenes.h"
#include "localserver/game/World.h"
#include "localserver/wire/Messages.h"

namespace game::server {

Functions::Functions(const Services& services) : world_(services.world) {
    services.router.On<MsgFuncDataOperatorRequest>(
        Stage::Playing, [this, &scenes = services.scenes](Connection& c, const auto& request) {
            const auto handler = handlers_.find(request.funcid);
            if (handler == handlers_.end())
                throw BadBytes(fmt::format("there is no function {}", request.funcid));
            const ErrorCode error = handler->second(scenes.PlayerOf(c), request);
            c.Send(MsgFuncDataOperatorResponse{request.funcid, Code(error)});
        });
}

void Functions::On(const std::string& name, Handler handler) {
    handlers_[world_.Id("FuncProp." + name)] = std::move(handler);
}

}  // namespace game::server
