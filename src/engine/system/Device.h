#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Delegate.h"

namespace engine {

enum class Reachability { None = 0, Mobile = 1, LocalNetwork = 2 };

enum class Orientation {
    Unknown = 0,
    Portrait = 1,
    PortraitUpsideDown = 2,
    LandscapeLeft = 3,
    LandscapeRight = 4,
    FaceUp = 5,
    FaceDown = 6
};

/// What the client asks about the machine that it runs on. Tests and play scripts may put another
/// answer in the place of each, also while the client runs.
class Device {
public:
    /// The private folder that outlives an update, and the folder of the installed package. Neither
    /// ends in a separator.
    static std::string PersistentPath();
    static std::string DataPath();
    static void SetPaths(std::string persistentPath, std::string dataPath);

    static std::string Model();
    /// The same for every run on this machine, and of no use to recognise it elsewhere. May be
    /// empty.
    static std::string Id();
    static Reachability Network();
    static Orientation Turned();
    /// What a notch takes from the left, top, right and bottom of the upright screen, as fractions.
    /// A desktop has none.
    static std::optional<std::array<float, 4>> Cutout();
    /// Such as "en" or "zh-CN"; empty when the machine names none.
    static std::string Language();

    /// "model", "id", "network" (none, mobile, lan), "orientation" (its number), "language",
    /// "cutout" (four numbers). An empty value takes the override back. "size" (1280x720) changes
    /// the window, and "sleep" has the machine sleep so many seconds before the next frame. With
    /// any value "memory" tells that it runs short, "context" that the system has taken the drawing
    /// context away, and "focus" that another program is in front. False for an unknown name or
    /// value.
    static bool Override(std::string_view name, std::string_view value);

    /// Called when the machine runs short of memory.
    static Multicast<void()>& LowMemory();

    /// Keeps the screen lit while the client runs.
    static void NeverSleep();
    /// Hands an http or https address to the system's browser; everything else is refused. Without
    /// a desktop it only goes to the log.
    static bool OpenUrl(std::string_view url);
};

}  // namespace engine
