#pragma once

#include "engine/base/Object.h"

namespace game {

class Ghost;

/// The local player as a plain actor.
class PlayerFacade {
public:
    static int PlayerEid();
    /// Null when there is none.
    static Ghost* Player();
    static void ClearFollowPath();

private:
    static inline engine::Handle<Ghost> player_;  // a cache
};

}  // namespace game
