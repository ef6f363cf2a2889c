#pragma once

#include <string>

namespace game {

/// The agent of the crash-report service, on the native side. Desktops have none.
class InitPralix {
public:
    static constexpr char kNativeClass[] = "com.velt3d.player.PralixAgent";

    static void InitPralixSDK();
    /// A value that every report carries.
    static void AddSceneValue(const std::string& name, const std::string& value);
};

}  // namespace game
