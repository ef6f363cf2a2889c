#pragma once

#include <fmt/format.h>
#include <openssl/evp.h>

#include <array>
#include <cstddef>
#include <cstdint>
#include <nlohmann/json.hpp>
#include <string>

#include "core/config/BuildSettings.h"
#include "engine/base/Value.h"
#include "engine/system/WebRequest.h"
#include "tests/net/ServerProcess.h"
#include "tests/support/Scripts.h"

namespace game {

/// Lets the scripts answer with the session keys that the local server has.
inline void DefineSessionKeys() {
    const engine::Value queries =
        RunScript("local text = '" + BuildSettings::Get("session_keys") + R"('
        local keys = {}
        for key in text:gmatch("[^;]+") do keys[#keys + 1] = key end
        return {
            GetEncryptKeyCount = function() return Core.GameDataLoad.Data:SetInt(#keys) end,
            GetEncryptKey = function(arguments)
                local index = arguments:GetInt(0)
                return Core.GameDataLoad.Data:SetString(keys[index])
            end,
        })");
    GameDataLoad::Instance().SetGameDataLoadTab(*queries.If<LuaTable>());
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
