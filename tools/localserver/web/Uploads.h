#pragma once

#include <string>

#include "localserver/web/WebServer.h"

namespace game::server {

/// Keeps what clients send in: event records, timings, players' feedback and speech, each as one
/// line of a file in `folder`, with images and recordings beside it.
void AddUploads(WebServer& web, const std::string& folder, const std::string& voiceKey);

}  // namespace game::server
