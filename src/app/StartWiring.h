#pragma once

namespace game {

/// Names the way from the first frame to the login window, and the window that shows it.
void OpenStartDoors();

}  // namespace game
