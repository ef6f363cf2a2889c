#pragma once

#include <string>

#include "engine/base/Delegate.h"

namespace game {

/// What the windows need of the layers above. `app` fills it before the first frame; an empty door
/// does nothing and gives 0 or false.
struct WindowDoors {
    /// Tells the player something: `NotifyMgr::AddNotify`, of the kind `Function`.
    static inline engine::Delegate<void(const std::string& text)> notice;
    /// `AnnouncementScript::IsAnnounceMentOpen`
    static inline engine::Delegate<bool()> isAnnouncementOpen;
    /// The kind of the scene that the player is in: `GameMain::mSceneType`.
    static inline engine::Delegate<int()> sceneType;
};

}  // namespace game
