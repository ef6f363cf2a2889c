#pragma once

#include <nlohmann/json.hpp>
#include <string>

#include "localserver/Clock.h"
#include "localserver/web/PackageFiles.h"
#include "localserver/web/WebServer.h"

namespace game::server {

/// What the client asks before it starts: versions, announcements and where to download. Most of it
/// is given in web.json, as answers by path; calls that need nothing else are answered from there.
void AddVersionCalls(WebServer& web, const Clock& clock, const nlohmann::ordered_json& data,
                     const PackageFiles& files);

}  // namespace game::server
