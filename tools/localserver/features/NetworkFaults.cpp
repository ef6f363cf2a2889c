#include "localserver/features/NetworkFaults.h"

#include <cstddef>
#include <stdexcept>
#include <string>

#include "localserver/Arguments.h"
#include "localserver/Control.h"
#include "localserver/game/GameServer.h"
#include "localserver/sim/Simulation.h"

namespace game::server {

namespace {

std::string FromHex(const std::string& text) {
    std::string bytes;
    for (std::size_t i = 0; i + 1 < text.size(); i += 2) {
        bytes += static_cast<char>(std::stoi(text.substr(i, 2), nullptr, 16));
    }
    return bytes;
}

}  // namespace

NetworkFaults::NetworkFaults(const Services& services) {
    Control& control = services.control;
    GameServer& game = services.game;
    control.OnSwitch("stall", [&game](bool on) { game.troubles.isStalled = on; });
    control.OnSwitch("split", [&game](bool on) { game.troubles.splitsFrames = on; });
    control.OnSwitch("refuse", [&game](bool on) {
        for (Listener* listener : {&game.Home(), &game.Cross()}) {
            on ? listener->Close() : listener->Open();
        }
    });
    control.On("delay", [&game](const std::string& arguments) {
        game.troubles.delaySeconds = std::stod(arguments);
        return "ok";
    });
    control.On("cut", [&game, &sim = services.sim](Arguments words) {
        const auto after = words.NextOr<std::size_t>(0);
        if (!words.AtEnd()) {
            Connection* connection = sim.Named(words.Word()).connection;
            if (!connection) throw std::runtime_error("that is no real player");
            connection->CutAfter(after);
            return "ok";
        }
        for (const auto& connection : game.Connections()) connection->CutAfter(after);
        return "ok";
    });
    control.On("garbage", [&game](const std::string& arguments) {
        for (const auto& connection : game.Connections()) connection->SendRaw(FromHex(arguments));
        return "ok";
    });
}

}  // namespace game::server
