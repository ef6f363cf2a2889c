#pragma once

#include <cstdint>

#include "engine/base/Delegate.h"

namespace game {

/// What the core needs of the floors above. `app` fills it before the first frame; an empty door
/// does nothing.
struct Doors {
    /// Tells the scripts the server's time in Unix seconds: the data query "LuaTimerCallback".
    static inline engine::Delegate<void(std::uint32_t)> luaTimerCallback;
};

}  // namespace game
