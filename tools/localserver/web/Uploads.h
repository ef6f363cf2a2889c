#pragma once

#include <string>

#include "localserver/web/WebServer.h"

namespace game::server {

/// Keeps what clients send in: event records, timings and players' feedback, each as one line of a
/// file in `folder`, with pictures beside it.
void AddUploads(WebServer& web, const std::string& folder);

}  // namespace game::server
