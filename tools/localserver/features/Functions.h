#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>

#include "localserver/Features.h"
#include "localserver/accounts/Accounts.h"

namespace game::server {

struct MsgFuncDataOperatorRequest;
struct Player;

/// The requests that share one message and differ by the number of a function.
class Functions {
public:
    using Handler = std::function<ErrorCode(Player&, const MsgFuncDataOperatorRequest&)>;

    explicit Functions(const Services& services);

    /// `name` is a member of the scripts' FuncProp. The handler's result goes to the client.
    void On(const std::string& name, Handler handler);

private:
    const World& world_;
    std::map<std::int16_t, Handler> handlers_;
};

}  // namespace game::server
