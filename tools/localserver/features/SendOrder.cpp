#include "localserver/features/SendOrder.h"

#include <nlohmann/json.hpp>
#include <sstream>
#include <stdexcept>
#include <string>

#include "localserver/Control.h"
#include "localserver/game/GameServer.h"
#include "localserver/wire/MessageText.h"

namespace game::server {

namespace {

void SendToAll(const GameServer& game, const std::string& arguments) {
    std::istringstream in(arguments);
    std::string name, fields;
    in >> name;
    int times = 1;
    if (name.find_first_not_of("0123456789") == std::string::npos) {
        times = std::stoi(name);
        in >> name;
    }
    std::getline(in >> std::ws, fields);
    const MessageShape* message = FindMessage(name);
    if (!message) throw std::runtime_error("no message " + name);
    const std::string payload =
        PayloadOf(*message, fields.empty() ? nlohmann::ordered_json()
                                           : nlohmann::ordered_json::parse(fields));
    for (const auto& connection : game.Connections()) {
        for (int i = 0; i < times; ++i) connection->Send(message->kind, payload);
    }
}

}  // namespace

SendOrder::SendOrder(const Services& services) {
    services.control.On("send", [&game = services.game](const std::string& arguments) {
        SendToAll(game, arguments);
        return "ok";
    });
}

}  // namespace game::server
