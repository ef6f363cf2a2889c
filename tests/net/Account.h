#pragma once

#include <fmt/format.h>
#include <openssl/evp.h>

#include <array>
#include <cstddef>
#include <cstdint>
#include <nlohmann/json.hpp>
#include <sstream>
#include <string>
#include <vector>

#include "core/config/BuildSettings.h"
#include "engine/base/Value.h"
#include "engine/system/WebRequest.h"
#include "tests/net/ServerProcess.h"

namespace game {

/// The scripts' table of session keys, as the local server has it; for `NetDoors::getDataForLua`.
inline engine::Value AskForKeys(const std::string& query, std::int32_t argument) {
    std::istringstream keys(BuildSettings::Get("session_keys"));
    std::vector<std::string> texts;
    for (std::string text; std::getline(keys, text, ';');) texts.push_back(text);
    if (query == "GetEncryptKeyCount") return static_cast<std::int32_t>(texts.size());
    return texts.at(static_cast<std::size_t>(argument - 1));
}

/// What the game server wants to see of a player who has logged in at the web service.
struct Account {
    std::int32_t id = 0;
    std::int32_t token = 0;

    /// Ann's. It is made at the first call.
    static Account LogIn(ServerProcess& server) {
        const std::string text = "datapass wordnameAnntimestamp1" + BuildSettings::Get("sign_salt");
        std::array<unsigned char, 16> hash{};
        EVP_Digest(text.data(), text.size(), hash.data(), nullptr, EVP_md5(), nullptr);
        std::string sign;
        for (const unsigned char byte : hash) sign += fmt::format("{:02x}", byte);
        const nlohmann::ordered_json parameters{
            {"data", "pass word"}, {"name", "Ann"}, {"timestamp", 1}, {"sign", sign}};
        const auto answer = engine::WebClient::Ask(engine::WebCall::Post(
            fmt::format("http://127.0.0.1:{}/api/login/local", server.Port("web")),
            parameters.dump(), "application/json"));
        const auto account = nlohmann::json::parse(answer.bytes);
        return {account.at("aid"), account.at("token")};
    }
};

}  // namespace game
