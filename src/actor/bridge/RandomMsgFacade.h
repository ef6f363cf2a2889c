#pragma once

#include <cstdint>
#include <string>

namespace game {

class Ghost;

/// Speech bubbles over actors, which the hot-update module shows. Times are in seconds.
class RandomMsgFacade {
public:
    static void SetRandomMsgShow(Ghost* ghost, const std::string& text, float interval,
                                 float delayTime, std::int32_t maxCnt);
    static void PrepareShowRandomMsg(Ghost* ghost, std::int32_t rdmType);
    static void ResetRandomMsgCheckInterval(Ghost* ghost, float interval);
    /// True while the actor shows a bubble.
    static bool CheckRandomState(Ghost* ghost);
};

}  // namespace game
