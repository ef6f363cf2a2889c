#pragma once

#include <filesystem>
#include <mutex>
#include <nlohmann/json.hpp>
#include <string>

#include "localserver/web/WebServer.h"

namespace game::server {

class Control;

/// Tells the client of a new installation package, and offers its file below /install/, whole or
/// from any byte on. Any thread.
class InstallPackage {
public:
    static constexpr char kPath[] = "/api/platform/channelGameVersion";

    /// Adds the orders "package" and "ranges". `data` is the content of web.json.
    InstallPackage(WebServer& web, Control& control, const nlohmann::ordered_json& data);

private:
    void Offer(const std::string& order);
    std::string Serve(const httplib::Request& request);

    std::mutex mutex_;            // guards all below
    std::filesystem::path file_;  // empty while none is offered
    int version_ = 0;
    std::string requests_;  // since the order last asked for them
};

}  // namespace game::server
