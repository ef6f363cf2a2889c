#pragma once

#include <cstdint>
#include <memory>
#include <string>

namespace game {

/// The character in play, as uploads tell of it: `PlayerInfoMgr`. This one is nobody.
class WebPlayer {
public:
    virtual ~WebPlayer() = default;
    virtual std::int32_t ServerId() const { return 0; }
    virtual std::int64_t Pid() const { return 0; }
    virtual std::string Name() const { return {}; }
    virtual std::int64_t VipLevel() const { return 0; }
    /// Where the server wants recorded speech to go.
    virtual std::string VoiceUrl() const { return {}; }
};

/// The installation, and what the platform does for web calls. This one knows and does nothing.
class WebHost {
public:
    virtual ~WebHost() = default;

    /// The local record of `VerCheck`; -1 when there is none.
    virtual std::int32_t DataVersion() const { return -1; }
    /// `ApkVerCheck.GetApkVer`
    virtual std::int32_t ApkVersion(const std::string&) const { return 0; }
    /// `LoginUIMgr.mCurVersion`
    virtual std::string ClientVersion() const { return {}; }

    /// Whether tracking points are wanted: `ApkVerCheck.GetIsOn`.
    virtual bool IsTracking() const { return false; }
    /// Takes a tracking point that did not arrive, to send it again later: `BuryingPointMgr`.
    virtual void KeepTrackingPoint(std::int32_t) {}

    // `SdkManager` and what is behind it.
    virtual std::string FullChannelId() const { return {}; }
    virtual std::int32_t PlatformNumber() const { return 0; }
    /// Takes a JSON object for `SDKEventManager.CheckDomain`.
    virtual void CheckDomain(const std::string&) {}
    /// A value that crash reports carry.
    virtual void SetSceneValue(const std::string&, const std::string&) {}
    /// The picture as a JPEG of moderate size, or empty when it is none: `JPGEncoder`.
    virtual std::string CompressImage(const std::string&) { return {}; }
};

/// What the web calls need of the layers above. `app` fills it before the first call.
struct WebDoors {
    static inline std::unique_ptr<const WebPlayer> player = std::make_unique<const WebPlayer>();
    static inline std::unique_ptr<WebHost> host = std::make_unique<WebHost>();
};

}  // namespace game
