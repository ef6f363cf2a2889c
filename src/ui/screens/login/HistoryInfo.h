#pragma once

#include <cstdint>
#include <string>

namespace game {

/// A server on which the account has played, with its character there.
struct HistoryInfo {
    std::int16_t serverId = 0;
    std::string serverName;
    std::int16_t status = 0;
    std::string serverIp;
    std::uint16_t serverPort = 0;
    std::int16_t region = 0;
    std::int64_t pid = 0;
    std::string playerName;
    std::int32_t reborn = 0;
    std::int32_t level = 0;
    std::int32_t job = 0;
    std::int32_t gender = 0;
    std::string transfer;  // only for scripts
};

}  // namespace game
