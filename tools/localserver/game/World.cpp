#include "localserver/game/World.h"

#include <fstream>
#include <nlohmann/json.hpp>
#include <stdexcept>

namespace game::server {

NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Place, scene, x, y, direction)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Monster, kind, name, health, place)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(World::Server, id, name, startdate)

World::World(const std::string& file) {
    std::ifstream in(file);
    if (!in) throw std::runtime_error("cannot read the world " + file);
    const auto json = nlohmann::json::parse(in);
    json.at("home").get_to(home);
    json.at("cross").get_to(cross);
    json.at("start").get_to(start);
    json.at("monsters").get_to(monsters);
    json.at("ids").get_to(ids);
    for (const auto& [number, place] : json.at("portals").items()) {
        portals[std::stoi(number)] = place;
    }
}

std::optional<std::int16_t> World::IdOf(std::string_view name) const {
    const auto found = ids.find(name);
    return found == ids.end() ? std::nullopt : std::optional(found->second);
}

}  // namespace game::server
