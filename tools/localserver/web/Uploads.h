#pragma once

#include <string>

#include "localserver/web/WebServer.h"

namespace game::server {

class Control;
/// Keeps what clients send in: event records, timings, players' feedback and speech, each as one
/// line of a file in `folder`, with images and recordings beside it.
/// Adds the order "timings".
void AddUploads(WebServer& web, Control& control, const std::string& folder,
                const std::string& voiceKey);

}  // namespace game::server
