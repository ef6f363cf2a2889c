#pragma once

namespace game {

class Ghost;

/// Calls the hot-update module for a pet. For any other actor nothing happens, and the answer is 0.
class GhostPetFacade {
public:
    static int GetPetOwnerEid(Ghost* ghost);
    static void RefreshAtkSpeed(Ghost* ghost);
};

}  // namespace game
