#pragma once

#include <fcntl.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstddef>
#include <cstdint>
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

#include "net/socket/LocalServer.h"
#include "tests/TemporaryFolder.h"

namespace game {

/// A local server of the test's own, with nobody on it yet.
class ServerProcess {
public:
    /// With a package it also offers that package's files.
    explicit ServerProcess(const std::string& package = {}) {
        const std::string ready = folder_ / "ready";
        std::vector<std::string> words{LOCAL_SERVER, "--data", folder_.Path(), "--ready", ready};
        if (!package.empty()) words.insert(words.end(), {"--package", package});
        std::vector<char*> arguments(words.size() + 1);
        for (std::size_t i = 0; i < words.size(); ++i) arguments[i] = words[i].data();
        const std::string log = folder_ / "log";
        process_ = fork();
        if (process_ < 0) throw std::runtime_error("cannot start " + words[0]);
        if (process_ == 0) {
            prctl(PR_SET_PDEATHSIG, SIGTERM);  // it also ends with a test that crashes
            dup2(open(log.c_str(), O_CREAT | O_WRONLY, 0600), STDOUT_FILENO);
            execv(arguments[0], arguments.data());
            _exit(1);
        }
        while (folder_.Read("ready").empty()) {
            usleep(1000);
            if (waitpid(process_, nullptr, WNOHANG) != 0) throw std::runtime_error("no server");
        }
        control_.emplace(ready);
    }
    ~ServerProcess() {
        control_.reset();
        kill(process_, SIGKILL);  // an orderly end waits for idle web connections
        waitpid(process_, nullptr, 0);
    }

    /// Gives an order and returns the line that answers it.
    std::string Ask(const std::string& order) { return control_->Ask(order); }
    /// Of "game", "cross" or "web".
    std::uint16_t Port(const std::string& what) {
        const std::string address = Ask(what);
        return static_cast<std::uint16_t>(std::stoi(address.substr(address.rfind(':') + 1)));
    }

private:
    TemporaryFolder folder_;
    pid_t process_ = 0;
    std::optional<LocalServer> control_;
};

}  // namespace game
