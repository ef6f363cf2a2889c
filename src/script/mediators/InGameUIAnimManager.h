#pragma once

#include "script/ScriptDoors.h"

namespace game {

/// Finds the main window of the running game for the animations that the scripts play in it.
class InGameUIAnimManager {
public:
    /// Null until it was first shown.
    static engine::SceneObject* GetInGameUIPanel() { return ScriptDoors::window(kInGameUI); }
    static bool GetInGameIsShow() { return ScriptDoors::isWindowShown(kInGameUI); }

private:
    static constexpr int kInGameUI = 2;
};

}  // namespace game
