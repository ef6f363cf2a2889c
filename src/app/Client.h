#pragma once

#include <memory>

#include "app/Options.h"
#include "net/socket/LocalServer.h"
#include "platform/proxy/NativeLayer.h"

namespace game {

/// Connects the layers and begins the start-up chain. It is created after the engine has started,
/// and destroyed after the engine has stopped.
class Client {
public:
    /// Throws `std::runtime_error` when an upcall is not set or the local server does not answer.
    explicit Client(const Options& options);

private:
    std::unique_ptr<LocalServer> server_;  // null in a game with real servers
    std::unique_ptr<NativeLayer> native_;
};

}  // namespace game
