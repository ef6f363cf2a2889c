#pragma once

namespace game {

/// Joins the window manager with the layers around it, and gives texts their font. "UIRoot" has to
/// be there.
void OpenWindowDoors();

}  // namespace game
