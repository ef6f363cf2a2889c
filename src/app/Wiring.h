#pragma once

#include <memory>

#include "app/Options.h"
#include "net/socket/LocalServer.h"

namespace game {

/// Joins the layers of the client and starts the game. It lives from the engine's start until after
/// its end. Wiring.cpp shows how the whole client hangs together.
class Wiring {
public:
    /// Throws `std::runtime_error` when the local server does not answer.
    explicit Wiring(const Options& options);

private:
    void OpenPlayDoors();

    std::unique_ptr<LocalServer> server_;  // none in a game with real servers
};

}  // namespace game
