#pragma once

#include <map>
#include <memory>
#include <string>
#include <typeindex>

namespace game::server {

class Accounts;
class Clock;
class Connection;
class Control;
class Features;
class GameServer;
class Router;
class Scenes;
class Settings;
class Simulation;
class WebServer;
struct World;

/// What a feature is built on. All of it outlives the features.
struct Services {
    const Settings& settings;
    const World& world;
    const std::string& contentFolder;  // for a feature's own data files
    Clock& clock;
    Accounts& accounts;
    Router& router;    // message handlers
    Control& control;  // orders of the control port
    Scenes& scenes;    // the players, and hooks for their entering and leaving
    Simulation& sim;   // all entities, and their tick
    GameServer& game;  // all connections, also those that do not play yet
    WebServer& web;    // its handlers run on other threads
    Features& features;
};

/// Owns one instance of each class in features/. A feature's constructor takes the `Services` and
/// registers its message handlers, orders and hooks.
class Features {
public:
    /// Creates every feature. The build generates this function from the headers in features/.
    void CreateAll(const Services& services);

    /// Returns the feature, creating it first if need be. A feature that asks for another one in
    /// its constructor, before it registers its hooks, has them run after the other's.
    template <class Feature>
    Feature& Get(const Services& services) {
        std::shared_ptr<void>& feature = features_[typeid(Feature)];
        if (!feature) feature = std::make_shared<Feature>(services);
        return *static_cast<Feature*>(feature.get());
    }

private:
    std::map<std::type_index, std::shared_ptr<void>> features_;
};

}  // namespace game::server
