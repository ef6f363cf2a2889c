#include "localserver/LocalServer.h"

#include <fmt/format.h>

#include <cstdint>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <stdexcept>
#include <string_view>
#include <utility>

#include "localserver/Report.h"
#include "localserver/Text.h"
#include "localserver/web/AccountCalls.h"
#include "localserver/web/PackageFiles.h"
#include "localserver/web/Uploads.h"
#include "localserver/web/VersionCalls.h"
#include "localserver/wire/MessageText.h"

namespace game::server {

namespace {

LocalServer::Options Complete(LocalServer::Options options) {
    const std::string packaged = options.packageFolder + "/build_settings.txt";
    if (options.settingsFile.empty()) {
        options.settingsFile = !options.packageFolder.empty() && std::filesystem::exists(packaged)
                                   ? packaged
                                   : SAMPLE_FOLDER "/build_settings.txt";
    }
    if (options.contentFolder.empty()) options.contentFolder = SAMPLE_FOLDER "/server";
    std::filesystem::create_directories(options.dataFolder);
    return options;
}

bool IsOn(const std::string& arguments) {
    if (arguments != "on" && arguments != "off") throw std::runtime_error("on or off?");
    return arguments == "on";
}

std::string FromHex(const std::string& text) {
    std::string bytes;
    for (std::size_t i = 0; i + 1 < text.size(); i += 2) {
        bytes += static_cast<char>(std::stoi(text.substr(i, 2), nullptr, 16));
    }
    return bytes;
}

}  // namespace

LocalServer::LocalServer(Options options)
    : options_(Complete(std::move(options))),
      settings_(options_.settingsFile),
      world_(options_.contentFolder + "/world.json"),
      accounts_(options_.dataFolder + "/accounts.json"),
      game_(clock_, poller_, router_,
            SessionKeys(settings_.Get("session_keys"), settings_.Get("session_keys_key")),
            static_cast<std::uint32_t>(std::stoul(settings_.Get("check_value_mask"), nullptr, 16))),
      scenes_(router_, world_, accounts_, clock_),
      login_(router_, world_, accounts_, scenes_, game_.troubles),
      crossing_(router_, world_, accounts_, scenes_, game_.Home().Port(), game_.Cross().Port()),
      tampering_(clock_, poller_),
      control_(clock_, poller_, game_, tampering_),
      web_(tampering_) {
    router_.printsAll = options_.printsMessages;
    game_.onEnd = [this](Connection& connection) { scenes_.End(connection); };
    AddOrders();
    AddWebCalls();
    web_.Start();
}

void LocalServer::Run() {
    const std::string addresses =
        fmt::format("game={}\nweb={}\ncontrol={}\n", game_.Home().Address(), web_.Address(),
                    control_.Port().Address());
    if (!options_.readyFile.empty()) WriteWhole(options_.readyFile, addresses);
    Report::Line(fmt::format("game {}, web {}, control {}", game_.Home().Address(), web_.Address(),
                             control_.Port().Address()));
    while (!isStopped_) {
        poller_.Wait(control_.IsWaiting() ? 1 : clock_.UntilNext());
        control_.Advance();
        // With a told clock everything happens when the time is told.
        if (!clock_.IsTold()) game_.Advance();
    }
    for (const auto& connection : game_.Connections()) scenes_.End(*connection);
}

void LocalServer::Stop() {
    isStopped_ = true;
    poller_.Wake();
}

void LocalServer::AddWebCalls() {
    std::ifstream file(options_.contentFolder + "/web.json");
    if (!file) throw std::runtime_error("cannot read web.json in " + options_.contentFolder);
    const auto data = nlohmann::ordered_json::parse(file);
    web_.OnGet("/hello", [](const httplib::Request&) { return std::string("hello"); });
    AddAccountCalls(web_, accounts_, world_, scenes_, game_.Home().Port(),
                    settings_.Get("sign_salt"));
    AddUploads(web_, options_.dataFolder + "/uploads", settings_.Get("voice_key"));
    AddVersionCalls(web_, clock_, data, options_.packageFolder);
    if (!options_.packageFolder.empty()) AddPackageFiles(web_, options_.packageFolder);
}

void LocalServer::AddOrders() {
    Troubles& troubles = game_.troubles;
    const auto onSwitch = [this](const char* name, std::function<void(bool)> set) {
        control_.On(name, [set = std::move(set)](const std::string& arguments) {
            set(IsOn(arguments));
            return std::string("ok");
        });
    };
    onSwitch("stall", [&](bool on) { troubles.isStalled = on; });
    onSwitch("split", [&](bool on) { troubles.splitsFrames = on; });
    onSwitch("pongs", [&](bool on) { troubles.withholdsPongs = !on; });
    onSwitch("refuse", [this](bool on) {
        for (Listener* listener : {&game_.Home(), &game_.Cross()}) {
            on ? listener->Close() : listener->Open();
        }
    });
    control_.On("delay", [&](const std::string& arguments) {
        troubles.delaySeconds = std::stod(arguments);
        return "ok";
    });
    control_.On("cut", [this](const std::string& arguments) {
        const std::size_t after = arguments.empty() ? 0 : std::stoul(arguments);
        for (const auto& connection : game_.Connections()) connection->CutAfter(after);
        return "ok";
    });
    control_.On("garbage", [this](const std::string& arguments) {
        for (const auto& connection : game_.Connections()) connection->SendRaw(FromHex(arguments));
        return "ok";
    });
    control_.On("send", [this](const std::string& arguments) {
        SendToAll(arguments);
        return "ok";
    });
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

void LocalServer::SendToAll(const std::string& arguments) {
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
    for (const auto& connection : game_.Connections()) {
        for (int i = 0; i < times; ++i) connection->Send(message->kind, payload);
    }
}

}  // namespace game::server
