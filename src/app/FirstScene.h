#pragma once

namespace game {

/// Templates name them.
void NameLayers();

/// Names the layers and makes what every scene of the game hangs on: the roots of map, actors and
/// user interface, which stay as long as the client runs.
void MakeFirstScene();

}  // namespace game
