#pragma once

#include "ui/framework/windows/UIMgr.h"

namespace game {

/// Finds the main window of the running game for the animations that the scripts play in it.
class InGameUIAnimManager {
public:
    /// Null until it was first shown.
    static engine::SceneObject* GetInGameUIPanel() {
        BaseUI* hud = UIMgr::Instance().GetUI(UINameEnum::InGameUI);
        return hud != nullptr ? &hud->Owner() : nullptr;
    }
    static bool GetInGameIsShow() { return UIMgr::Instance().GetUIStateEx(UINameEnum::InGameUI); }
};

}  // namespace game
