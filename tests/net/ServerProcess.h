#pragma once

#include <fcntl.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <array>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <stdexcept>
#include <string>

#include "net/socket/LocalServer.h"
#include "tests/TemporaryFolder.h"

namespace game {

/// A local server of the test's own, with nobody on it yet.
class ServerProcess {
public:
    ServerProcess() {
        const std::string ready = folder_ / "ready";
        std::array<std::string, 5> words{LOCAL_SERVER, "--data", folder_.Path(), "--ready", ready};
        std::array<char*, 6> arguments{};
        for (std::size_t i = 0; i < words.size(); ++i) arguments[i] = words[i].data();
        posix_spawn_file_actions_t files;
        posix_spawn_file_actions_init(&files);
        posix_spawn_file_actions_addopen(&files, STDOUT_FILENO, (folder_ / "log").c_str(),
                                         O_CREAT | O_WRONLY, 0600);
        const int error =
            posix_spawn(&process_, arguments[0], &files, nullptr, arguments.data(), environ);
        posix_spawn_file_actions_destroy(&files);
        if (error != 0) throw std::runtime_error("cannot start " + words[0]);
        while (folder_.Read("ready").empty()) {
            usleep(1000);
            if (waitpid(process_, nullptr, WNOHANG) != 0) throw std::runtime_error("no server");
        }
        control_.emplace(ready);
    }
    ~ServerProcess() {
        control_.reset();
        kill(process_, SIGTERM);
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
