#include <fmt/format.h>

#include <csignal>
#include <cstdio>
#include <exception>
#include <map>
#include <stdexcept>
#include <string>

#include "localserver/LocalServer.h"

namespace {

using game::server::LocalServer;

LocalServer* running = nullptr;

constexpr char kUsage[] =
    "localserver --data DIR --ready FILE [--package DIR] [--settings FILE] [--content DIR] "
    "[--messages]";

LocalServer::Options Parse(int argc, char** argv) {
    LocalServer::Options options;
    const std::map<std::string, std::string*> texts = {{"--data", &options.dataFolder},
                                                       {"--ready", &options.readyFile},
                                                       {"--package", &options.packageFolder},
                                                       {"--settings", &options.settingsFile},
                                                       {"--content", &options.contentFolder}};
    for (int i = 1; i < argc; ++i) {
        const std::string name = argv[i];
        const auto text = texts.find(name);
        if (name == "--messages") {
            options.printsMessages = true;
        } else if (text != texts.end() && i + 1 < argc) {
            *text->second = argv[++i];
        } else {
            throw std::runtime_error(kUsage);
        }
    }
    if (options.dataFolder.empty()) throw std::runtime_error(kUsage);
    return options;
}

}  // namespace

int main(int argc, char** argv) {
    try {
        LocalServer server(Parse(argc, argv));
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
