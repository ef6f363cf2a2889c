#pragma once

namespace game {

/// Lets the start and the layers below reach the login, its panels and the notices.
void OpenScreenDoors();

}  // namespace game
