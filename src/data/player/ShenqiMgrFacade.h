#pragma once

namespace game {

/// The player's artifacts, which the hot-update module keeps.
class ShenqiMgrFacade {
public:
    /// Does nothing for a game whose module has no artifacts.
    static void Clear();
};

}  // namespace game
