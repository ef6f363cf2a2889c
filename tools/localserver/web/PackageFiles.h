#pragma once

#include <string>

#include "localserver/web/WebServer.h"

namespace game::server {

/// The files of a package, for clients whose own is older or not complete. Parts of a file can be
/// asked for.
void AddPackageFiles(WebServer& web, const std::string& packageFolder);

}  // namespace game::server
