/*
 * Adds the calls by which a client logs in and learns of the server. Each handler first passes its
 * request through Signed, so nothing is read from a body whose sign does not fit; bad input leaves
 * as BadBytes. The handlers keep copies of the salt and the server's entry, but references to the
 * accounts, the world and the scenes, which must therefore live as long as the handlers can be
 * called.
 */
#include "localserver/web/AccountCalls.h"

#include <algorithm>
#include <cstdint>
#include <nlohmann/json.hpp>
#include <string_view>
#include <utility>
#include <vector>

#include "localserver/net/Listener.h"
#include "localserver/web/Signature.h"
#include "localserver/wire/Bytes.h"

namespace game::server {

namespace {

using Json = nlohmann::ordered_json;

// With exceptions turned off, the parser returns a discarded value for a malformed body, which
// becomes BadBytes here.
Json Signed(const httplib::Request& request, std::string_view salt) {
    Json parameters = Json::parse(request.body, nullptr, false);
    if (parameters.is_discarded()) throw BadBytes("the body is not JSON");
    if (!IsSigned(parameters, salt)) throw BadBytes("the sign is wrong");
    return parameters;
}

// A missing member and one of the wrong type both end as BadBytes, since both of the library's
// exceptions derive from the one caught.
template <class T>
T Member(const Json& parameters, const char* name) {
    try {
        return parameters.at(name).get<T>();
    } catch (const Json::exception&) {
        throw BadBytes(std::string("no proper ") + name);
    }
}

struct Credentials {
    std::string name;
    std::string password;
    bool isTyped = false;  // by the player
};

/// The framework's login has the number 0 for a password, and the name "app id|app key|user id|app
/// code|token". With no framework to ask, the token is the password.
Credentials CredentialsIn(const Json& parameters) {
    const auto name = Member<std::string>(parameters, "name");
    // The type of `data` alone chooses the kind of login: anything but a number has to be a
    // string, the typed password.
    if (!Member<Json>(parameters, "data").is_number()) {
        return {name, Member<std::string>(parameters, "data"), /*isTyped=*/true};
    }
    const auto uid = Member<std::string>(parameters, "uid");
    // With the uid "u7", the name "1|k|u7|c|tok" has its four bars and holds "|u7|", so the
    // account's name is "u7" and the password "tok", what follows the last bar.
    if (std::ranges::count(name, '|') != 4 || name.find('|' + uid + '|') == std::string::npos) {
        throw BadBytes("no proper name for a framework login");
    }
    return {uid, name.substr(name.rfind('|') + 1)};
}

Json ServerEntry(const World& world, int gamePort) {
    return {{"serverId", world.home.id}, {"serverName", world.home.name}, {"status", 1},
            {"serverIp", kLoopback},     {"serverPort", gamePort},        {"region", 1}};
}

}  // namespace

void AddAccountCalls(WebServer& web, Accounts& accounts, const World& world, const Scenes& scenes,
                     int gamePort, const std::string& signSalt) {
    // Built once and copied into the handlers; what can change, such as the number of players, is
    // added to a copy at each request.
    const Json server = ServerEntry(world, gamePort);

    web.OnPost(".*/api/login/local", [=, &accounts](const httplib::Request& request) {
        const auto [name, password, isTyped] = CredentialsIn(Signed(request, signSalt));
        const auto login = accounts.LogIn(name, password, isTyped);
        Json answer = {{"errcode", static_cast<int>(login.error)},
                       {"aid", login.accountId},
                       {"token", login.token}};
        // A failed login still answers with the error's number, but names no server.
        if (login.error == ErrorCode::Success) answer["server"] = server;
        return answer.dump();
    });

    web.OnPost(".*/api/platform/svrlist", [=, &world, &scenes](const httplib::Request& request) {
        // Called for its check alone, which throws; the parameters are not needed.
        Signed(request, signSalt);
        Json entry = server;
        entry["playerCount"] = scenes.PlayerCount();
        entry["startdate"] = world.home.startdate;
        return Json({{"servers", Json::array({entry})}}).dump();
    });

    web.OnPost(".*/api/platform/hisrotysvrlist", [=, &accounts](const httplib::Request& request) {
        const Json parameters = Signed(request, signSalt);
        const auto characters = accounts.CharactersOf(Member<std::int32_t>(parameters, "aid"));
        Json servers = Json::array();
        // The maximum of an empty range is undefined, so an account without characters gets an
        // empty list. Of several characters with the highest level, the first is taken.
        if (!characters.empty()) {
            const Character& best = std::ranges::max(characters, {}, &Character::level);
            Json entry = server;
            entry.update({{"pid", best.id},
                          {"playerName", best.name},
                          {"reborn", 0},
                          {"level", best.level},
                          {"job", best.career},
                          {"gender", best.gender}});
            servers.push_back(entry);
        }
        return Json({{"servers", servers}}).dump();
    });

    web.OnPost(".*/api/data/update", [=](const httplib::Request& request) {
        Signed(request, signSalt);
        return std::string("{}");
    });
}

}  // namespace game::server
