#pragma once

namespace game {

/// Joins the scripts with the layers below, which ask them for texts, colours and data, and names
/// the steps in which the game starts.
void OpenScriptDoors();

}  // namespace game
