#pragma once

#include <cstdint>
#include <string>

#include "core/Upcall.h"

namespace game {

/// What uploads report of the character in play.
struct WebPlayer {
    std::int32_t serverId = 0;
    std::int64_t pid = 0;
    std::string name;
    std::int64_t vipLevel = 0;
    std::string voiceUrl;  // where the server wants recorded speech
};

/// What web calls need of the player's data, the version checks and the platform.
struct WebContext {
    static inline Upcall<WebPlayer()> player{"WebContext::player"};

    /// Of the last finished update; -1 when there was none.
    static inline Upcall<std::int32_t()> dataVersion{"WebContext::dataVersion"};
    /// Returns the package version that is stored under a key.
    static inline Upcall<std::int32_t(const std::string& key)> apkVersion{"WebContext::apkVersion"};
    static inline Upcall<std::string()> clientVersion{"WebContext::clientVersion"};

    /// Whether the account service wants tracking points.
    static inline Upcall<bool()> isTracking{"WebContext::isTracking"};
    /// Queues a tracking point whose upload failed.
    static inline Upcall<void(std::int32_t type)> keepTrackingPoint{
        "WebContext::keepTrackingPoint"};

    static inline Upcall<std::string()> fullChannelId{"WebContext::fullChannelId"};
    /// Hands the addresses in a JSON object to the platform's network diagnosis.
    static inline Upcall<void(const std::string& json)> checkDomain{"WebContext::checkDomain"};
    /// Sets the version that crash reports carry.
    static inline Upcall<void(const std::string& version)> setCrashReportVersion{
        "WebContext::setCrashReportVersion"};
    /// Returns the image as a JPEG of moderate size; empty when it cannot be decoded.
    static inline Upcall<std::string(const std::string& image)> compressImage{
        "WebContext::compressImage"};
};

}  // namespace game
