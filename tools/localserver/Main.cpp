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
    "[--messages] [--check | --doubts]";

enum class Task { Serve, Check, CheckForPacker };

/// Prints what is wrong with the content, a line for each fault. The packer also hears of doubts,
/// in three columns with tabs between them.
int Check(const LocalServer::Options& options, bool tellsDoubts) {
    game::server::Findings findings;
    try {
        findings = game::server::Examine(game::server::World(options.contentFolder));
        if (findings.faults.empty()) LocalServer server(options);  // reads the rest
    } catch (const std::exception& error) {
        findings.faults.emplace_back(error.what());
    }
    for (const std::string& fault : findings.faults) fmt::print("{}\n", fault);
    for (const auto& [name, isFault, text] : findings.doubts) {
        if (tellsDoubts) fmt::print("{}\t{}\t{}\n", name, isFault ? "fault" : "remark", text);
    }
    return findings.faults.empty() ? 0 : 1;
}

LocalServer::Options Parse(int argc, char** argv, Task& task) {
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
            task = Task::Check;
        } else if (name == "--doubts") {
            task = Task::CheckForPacker;
        } else if (name == "--messages") {
            options.printsMessages = true;
        } else if (text != texts.end() && i + 1 < argc) {
            *text->second = argv[++i];
        } else {
            throw std::runtime_error(kUsage);
        }
    }
    if (options.dataFolder.empty() || (task != Task::Serve && options.contentFolder.empty())) {
        throw std::runtime_error(kUsage);
    }
    return options;
}

}  // namespace

int main(int argc, char** argv) {
    try {
        Task task = Task::Serve;
        const LocalServer::Options options = Parse(argc, argv, task);
        if (task != Task::Serve) return Check(options, task == Task::CheckForPacker);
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
