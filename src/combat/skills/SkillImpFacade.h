#pragma once

#include <string>

namespace game {

class Ghost;

class SkillImpFacade {
public:
    /// Launches a fan of `cnt` + 1 projectiles: straight ahead, then `ang` degrees to the right, to
    /// the left, twice that to the right, and so on.
    static void ShowMultiFlyObj(Ghost* ghost, const std::string& flyName, int skillSid, int cnt,
                                float ang);
};

}  // namespace game
