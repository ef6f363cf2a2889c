#pragma once

#include "core/Upcall.h"

namespace game {

/// What the session needs of the developer tools, which lie in a higher layer.
struct DebugTools {
    /// Return was pressed; it drives the GM console.
    static inline Upcall<void()> onEnterKey{"DebugTools::onEnterKey"};
    /// Posts the performance log.
    static inline Upcall<void()> sendTestLog{"DebugTools::sendTestLog"};

    /// The number of enabled debug cameras. While there is one, the camera does not follow the
    /// player.
    static inline int cameraHolders = 0;
};

}  // namespace game
