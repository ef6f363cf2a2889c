#pragma once

#include <cstdint>

#include "core/Upcall.h"

namespace game {

enum class GameState : std::int32_t {
    Idle = 0,
    Reconnect = 1,
    Login = 2,
    Loading = 3,
    InGame = 4,
    GameStory = 5
};

/// What the client as a whole is doing, which decides what is allowed now.
class GameStateMgr {
public:
    static inline Upcall<void()> showWaitNotify{"GameStateMgr::showWaitNotify"};

    static GameState getState() { return gs_; }
    /// A change tells the scripts and, unless the new state is `Loading`, shows the notices that
    /// were held back.
    static void setState(GameState state);

    // For scripts.
    static std::int32_t getStateInt() { return static_cast<std::int32_t>(gs_); }
    static void SetStateInt(std::int32_t gs) { setState(static_cast<GameState>(gs)); }

private:
    static inline GameState gs_ = GameState::Idle;
};

}  // namespace game
