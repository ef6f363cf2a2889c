#pragma once

#include <cstdint>

namespace game {

/// The steps of the login window, each a window or panel of its own.
enum class LoginShowStep : std::int32_t {
    Null = -1,
    LoginInterim = 0,
    AnnouncementPanel = 1,
    Login = 2,
    Prepare = 3,
    ServerList = 4,
    CharacterList = 5,
    CreateCharacter = 6,
    Xieyi = 7
};

}  // namespace game
