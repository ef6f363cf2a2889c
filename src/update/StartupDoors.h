#pragma once

#include <memory>
#include <string>

#include "engine/base/Delegate.h"

namespace game {

/// The numbered settings that the player keeps on this device: `SystemSetting`. Here there are
/// none.
class StartupSettings {
public:
    virtual ~StartupSettings() = default;
    /// With `ofPlayer`, those of the character that played last come first.
    virtual bool Has(int /*number*/, bool /*ofPlayer*/) const { return false; }
    virtual int Get(int /*number*/, bool /*ofPlayer*/) const { return 0; }
    virtual void Set(int /*number*/, const std::string& /*value*/) {}
    /// Limits the pictures per second, and keeps the limit for the character in play.
    virtual void ConfigMaxFps(int /*framesPerSecond*/) {}
};

/// What the start needs of its neighbours. `app` fills it before the first frame; an empty door
/// does nothing.
struct StartupDoors {
    /// Builds the scene behind the login window: `LoginUIMgr.InitDLBJ`.
    static inline engine::Action loginScene;
    /// Brings up the sounds and plays a piece without end: `SoundManager`.
    static inline engine::Delegate<void(const std::string& path)> music;
    // The windows behind the buttons of the start: `AnnouncementScript` and `XieyiScript`.
    static inline engine::Action announcements;
    static inline engine::Action agreement;

    static inline std::unique_ptr<StartupSettings> settings = std::make_unique<StartupSettings>();
};

}  // namespace game
