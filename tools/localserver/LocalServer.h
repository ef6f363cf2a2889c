#pragma once

#include <atomic>
#include <nlohmann/json.hpp>
#include <optional>
#include <string>

#include "localserver/Clock.h"
#include "localserver/Control.h"
#include "localserver/Features.h"
#include "localserver/FolderLock.h"
#include "localserver/Settings.h"
#include "localserver/accounts/Accounts.h"
#include "localserver/game/GameServer.h"
#include "localserver/game/Router.h"
#include "localserver/game/Scenes.h"
#include "localserver/game/World.h"
#include "localserver/net/Poller.h"
#include "localserver/sim/Simulation.h"
#include "localserver/web/InstallPackage.h"
#include "localserver/web/PackageFiles.h"
#include "localserver/web/Tampering.h"
#include "localserver/web/WebServer.h"

namespace game::server {

/// The game server and the web service for one machine, put together.
class LocalServer {
public:
    struct Options {
        std::string dataFolder;  // private; made when missing
        std::string readyFile;   // gets the addresses as soon as they can be used
        std::string packageFolder;
        std::string settingsFile;  // else the package's, else the sample's
        std::string
            contentFolder;  // world.json and web.json; else the package's, else the sample's
        bool printsMessages = false;
    };

    explicit LocalServer(Options options);

    /// Returns after `Stop`.
    void Run();
    /// Any thread, and signal handlers.
    void Stop();

private:
    void AddWebCalls();
    void AddOrders();

    const Options options_;
    const FolderLock dataLock_;
    const Settings settings_;
    const World world_;
    std::atomic<bool> isStopped_ = false;
    Clock clock_;
    Poller poller_;
    Accounts accounts_;
    Router router_;
    GameServer game_;
    Simulation sim_;
    Scenes scenes_;
    Tampering tampering_;
    Control control_;
    Features features_;
    // These two outlive the web service's threads.
    std::optional<PackageFiles> files_;
    std::optional<InstallPackage> installPackage_;
    WebServer web_;  // last, so that its threads end first
};

}  // namespace game::server
