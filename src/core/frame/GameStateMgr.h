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

/// What the client as a whole is doing, which decides what is allowed now. A story lies over the
/// game: it covers the state below it, until it ends or any other state takes its place.
class GameStateMgr {
public:
    static inline Upcall<void()> showWaitNotify{"GameStateMgr::showWaitNotify"};

    static GameState getState() { return isInStory_ ? GameState::GameStory : gs_; }
    /// A change tells the scripts and, unless the new state is `Loading`, shows the notices that
    /// were held back. `GameStory` covers the present state, any other one ends the story.
    static void setState(GameState state);
    /// Uncovers the state below the story; does nothing when the story has ended.
    static void EndStory();
    /// The state for those who wait for the game itself, whether a story covers it or not.
    static GameState StateBelowStory() { return gs_; }

    // For scripts.
    static std::int32_t getStateInt() { return static_cast<std::int32_t>(getState()); }
    static void SetStateInt(std::int32_t gs) { setState(static_cast<GameState>(gs)); }

private:
    static void Change(GameState below, bool isInStory);

    static inline GameState gs_ = GameState::Idle;  // never `GameStory`
    static inline bool isInStory_ = false;
};

}  // namespace game
