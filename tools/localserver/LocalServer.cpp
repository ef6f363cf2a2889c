#include "localserver/LocalServer.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdint>
#include <filesystem>
#include <optional>
#include <sstream>
#include <stdexcept>
#include <string_view>
#include <utility>

#include "localserver/ContentFile.h"
#include "localserver/Report.h"
#include "localserver/Text.h"
#include "localserver/web/AccountCalls.h"
#include "localserver/web/PackageFiles.h"
#include "localserver/web/Uploads.h"
#include "localserver/web/VersionCalls.h"

namespace game::server {

namespace {

LocalServer::Options Complete(LocalServer::Options options) {
    const std::string packaged = options.packageFolder + "/build_settings.txt";
    if (options.settingsFile.empty()) {
        options.settingsFile = !options.packageFolder.empty() && std::filesystem::exists(packaged)
                                   ? packaged
                                   : SAMPLE_FOLDER "/build_settings.txt";
    }
    const std::string content = options.packageFolder + "/.server/server";  // packed with it
    if (options.contentFolder.empty()) {
        options.contentFolder = !options.packageFolder.empty() && std::filesystem::exists(content)
                                    ? content
                                    : SAMPLE_FOLDER "/server";
    }
    return options;
}

}  // namespace

LocalServer::LocalServer(Options options)
    : options_(Complete(std::move(options))),
      dataLock_(options_.dataFolder),
      settings_(options_.settingsFile),
      world_(options_.contentFolder),
      accounts_(options_.dataFolder + "/accounts.json"),
      game_(clock_, poller_, router_,
            SessionKeys(settings_.Get("session_keys"), settings_.Get("session_keys_key")),
            static_cast<std::uint32_t>(std::stoul(settings_.Get("check_value_mask"), nullptr, 16))),
      sim_(world_, clock_),
      scenes_(world_, accounts_, sim_, clock_),
      tampering_(clock_, poller_),
      control_(clock_, poller_, game_, tampering_),
      web_(tampering_) {
    router_.printsAll = options_.printsMessages;
    game_.onEnd = [this](Connection& connection) { scenes_.End(connection); };
    features_.CreateAll({settings_, world_, options_.contentFolder, clock_, accounts_, router_,
                         control_, scenes_, sim_, game_, web_, features_});
    AddOrders();
    AddWebCalls();
    web_.Start();
}

void LocalServer::Run() {
    const std::string addresses =
        fmt::format("game={}\nweb={}\ncontrol={}\nword={}\n", game_.Home().Address(),
                    web_.Address(), control_.Port().Address(), control_.Word());
    if (!options_.readyFile.empty()) WriteWhole(options_.readyFile, addresses);
    Report::Line(fmt::format("game {}, web {}, control {}", game_.Home().Address(), web_.Address(),
                             control_.Port().Address()));
    while (!isStopped_) {
        std::optional<double> seconds = clock_.UntilNext();
        if (control_.IsWaiting()) seconds = std::min(seconds.value_or(1), 1.0);
        poller_.Wait(seconds);
        control_.Advance();
        // With the client's clock everything happens when the client sends the time.
        if (!clock_.IsTold()) game_.Advance();
    }
    for (const auto& connection : game_.Connections()) scenes_.End(*connection);
    accounts_.SaveChanges();
}

void LocalServer::Stop() {
    isStopped_ = true;
    poller_.Wake();
}

void LocalServer::AddWebCalls() {
    web_.OnGet("/hello", [](const httplib::Request&) { return std::string("hello"); });
    AddAccountCalls(web_, accounts_, world_, scenes_, game_.Home().Port(),
                    settings_.Get("sign_salt"));
    AddUploads(web_, control_, options_.dataFolder + "/uploads", settings_.Get("voice_key"));
    files_.emplace(web_, control_, options_.packageFolder);
    ReadContent<nlohmann::ordered_json>(options_.contentFolder + "/web.json",
                                        [&](const auto& data) {
                                            AddVersionCalls(web_, clock_, data, *files_);
                                            installPackage_.emplace(web_, control_, data);
                                        });
}

void LocalServer::AddOrders() {
    control_.On("game", [this](const std::string&) { return game_.Home().Address(); });
    control_.On("cross", [this](const std::string&) { return game_.Cross().Address(); });
    control_.On("web", [this](const std::string& arguments) {
        if (arguments.empty()) return web_.Address();
        std::istringstream in(arguments);
        std::string path, what, value;
        in >> path >> what;
        std::getline(in >> std::ws, value);
        tampering_.Change(path, what, value);
        return std::string("ok");
    });
    control_.On("status", [this](const std::string&) {
        return fmt::format("connections={} players={} faults={} first={}",
                           game_.Connections().size(), scenes_.PlayerCount(), Report::FaultCount(),
                           Report::FirstFault());
    });
}

}  // namespace game::server
