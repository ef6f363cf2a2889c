#include <fmt/format.h>

#include <csignal>
#include <cstdio>
#include <exception>
#include <map>
#include <stdexcept>
#include <string>
#include <vector>

#include "localserver/LocalServer.h"
#include "localserver/game/World.h"
#include "localserver/game/WorldCheck.h"

namespace {

using game::server::LocalServer;

LocalServer* running = nullptr;

constexpr char kUsage[] =
    "localserver --data DIR --ready FILE [--package DIR] [--settings FILE] [--content DIR] "
    "[--messages] [--check]";

/// Prints what is wrong with the content, a line for each fault. The packer asks for it.
int Check(const LocalServer::Options& options) {
    std::vector<std::string> faults;
    try {
        faults = game::server::FaultsOf(game::server::World(options.contentFolder));
        if (faults.empty()) LocalServer server(options);  // reads the rest
    } catch (const std::exception& error) {
        faults.emplace_back(error.what());
    }
    for (const std::string& fault : faults) fmt::print("{}\n", fault);
    return faults.empty() ? 0 : 1;
}

LocalServer::Options Parse(int argc, char** argv, bool& isCheck) {
    LocalServer::Options options;
    const std::map<std::string, std::string*> texts = {{"--data", &options.dataFolder},
                                                       {"--ready", &options.readyFile},
                                                       {"--package", &options.packageFolder},
                                                       {"--settings", &options.settingsFile},
                                                       {"--content", &options.contentFolder}};
    for (int i = 1; i < argc; ++i) {
        const std::string name = argv[i];
        const auto text = texts.find(name);
        if (name == "--check") {
            isCheck = true;
        } else if (name == "--messages") {
            options.printsMessages = true;
        } else if (text != texts.end() && i + 1 < argc) {
            *text->second = argv[++i];
        } else {
            throw std::runtime_error(kUsage);
        }
    }
    if (options.dataFolder.empty() || (isCheck && options.contentFolder.empty())) {
        throw std::runtime_error(kUsage);
    }
    return options;
}

}  // namespace

int main(int argc, char** argv) {
    try {
        bool isCheck = false;
        const LocalServer::Options options = Parse(argc, argv, isCheck);
        if (isCheck) return Check(options);
        LocalServer server(options);
        running = &server;
        for (const int signal : {SIGTERM, SIGINT}) {
            std::signal(signal, [](int) { running->Stop(); });
        }
        server.Run();
        for (const int signal : {SIGTERM, SIGINT}) std::signal(signal, SIG_IGN);
    } catch (const std::exception& error) {
        fmt::print(stderr, "localserver: {}\n", error.what());
        return 1;
    }
}
