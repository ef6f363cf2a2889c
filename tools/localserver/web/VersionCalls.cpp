#include "localserver/web/VersionCalls.h"

#include <cstdlib>
#include <utility>

#include "localserver/Text.h"
#include "localserver/web/InstallPackage.h"

namespace game::server {

namespace {

using Json = nlohmann::ordered_json;

constexpr char kVersionPath[] = "/api/data/checkVersionByClient";

}  // namespace

void AddVersionCalls(WebServer& web, const Clock& clock, const Json& data,
                     const PackageFiles& files) {
    const Json& answers = data.at("answers");
    const std::string announcements = data.at("announcements").dump();

    web.OnPost(std::string(".*") + kVersionPath,
               [=, &web, &clock, &files](const httplib::Request& request) {
                   const int packaged = files.DataVersion();
                   const int own = std::atoi(request.get_param_value("dataversion").c_str());
                   const std::string root = packaged < 0 ? "" : web.Address() + "/hot/";
                   Json answer = {{"newversion", packaged < 0 ? own : packaged},
                                  {"url", root},
                                  {"first_pkg_url", root},
                                  {"nowtime", DateText(clock.Now())},
                                  {"announcement", announcements}};
                   answer.merge_patch(answers.value(kVersionPath, Json::object()));
                   return answer.dump();
               });
    web.OnPost(".*/api/platform/updateVersionReward", [](const httplib::Request& request) {
        return Json({{"gameVersion", request.get_param_value("new_version")}}).dump();
    });
    for (const auto& [path, answer] : answers.items()) {
        if (path == kVersionPath || path == InstallPackage::kPath) continue;
        web.OnPost(".*" + path, [body = answer.dump()](const httplib::Request&) { return body; });
    }
}

}  // namespace game::server
