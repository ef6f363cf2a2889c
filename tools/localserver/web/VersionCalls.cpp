#include "localserver/web/VersionCalls.h"

#include <cstdlib>
#include <fstream>
#include <utility>

#include "localserver/Text.h"

namespace game::server {

namespace {

using Json = nlohmann::ordered_json;

constexpr char kVersionPath[] = "/api/data/checkVersionByClient";

/// The data version of a package stands in its first line, after a colon. -1 when it tells none.
int DataVersionOf(const std::string& packageFolder) {
    std::ifstream file(packageFolder + "/allver.ver");
    std::string line;
    std::getline(file, line);
    const std::size_t colon = line.find(':');
    return colon == std::string::npos ? -1 : std::atoi(line.c_str() + colon + 1);
}

}  // namespace

void AddVersionCalls(WebServer& web, const Clock& clock, const Json& data,
                     const std::string& packageFolder) {
    const Json& answers = data.at("answers");
    const std::string announcements = data.at("announcements").dump();

    web.OnPost(std::string(".*") + kVersionPath,
               [=, &web, &clock](const httplib::Request& request) {
                   const int packaged = DataVersionOf(packageFolder);
                   const int own = std::atoi(request.get_param_value("dataversion").c_str());
                   const std::string files = packaged < 0 ? "" : web.Address() + "/hot/";
                   Json answer = {{"newversion", packaged < 0 ? own : packaged},
                                  {"url", files},
                                  {"first_pkg_url", files},
                                  {"nowtime", DateText(clock.Now())},
                                  {"announcement", announcements}};
                   answer.merge_patch(answers.value(kVersionPath, Json::object()));
                   return answer.dump();
               });
    web.OnPost(".*/api/platform/updateVersionReward", [](const httplib::Request& request) {
        return Json({{"gameVersion", request.get_param_value("new_version")}}).dump();
    });
    for (const auto& [path, answer] : answers.items()) {
        if (path == kVersionPath) continue;
        web.OnPost(".*" + path, [body = answer.dump()](const httplib::Request&) { return body; });
    }
}

}  // namespace game::server
