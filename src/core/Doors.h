#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Delegate.h"

namespace game {

class IManager;

/// What the core needs of the floors above. `app` fills it before the first frame; an empty door
/// does nothing.
struct Doors {
    /// Begins the start-up chain. Called once, by the entry component.
    static inline engine::Action startUp;

    /// The managers in the order in which `GameManager` starts, updates and disposes of them.
    static inline std::vector<IManager*> (*managers)() = nullptr;

    /// Tells the scripts the server's time in Unix seconds: the data query "LuaTimerCallback".
    static inline engine::Delegate<void(std::uint32_t)> luaTimerCallback;
};

}  // namespace game
