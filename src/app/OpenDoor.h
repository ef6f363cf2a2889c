#pragma once

namespace game {

/// Lets a door lead to a plain function: `OpenDoor<&AskForData>(ResourceDoors::scriptData)`.
template <auto Function, class Door>
void OpenDoor(Door& door) {
    door = Door::template To<Function>();
}

}  // namespace game
