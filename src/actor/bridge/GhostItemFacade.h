#pragma once

namespace game {

class Ghost;

/// Calls the hot-update module for a drop. For any other actor nothing happens, and the answer is
/// 0.
class GhostItemFacade {
public:
    /// The server has refused the pick-up.
    static void HandleFetch(Ghost* ghostItem);
    static void SetPickMsgState(Ghost* ghostItem, bool state);
    static int GetItemId(Ghost* ghostItem);
};

}  // namespace game
