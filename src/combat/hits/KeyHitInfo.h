#pragma once

#include <cstdint>

namespace game {

/// One step of a damage message, on its way to being shown.
struct KeyHitInfo {
    static constexpr float kNotInChain = -99999;

    /// Divides by the time scale, as every time-out of the hit timing is.
    static float Scaled(float seconds);

    KeyHitInfo(float _timeout, int _idx, int _target, std::int64_t _hp, std::int16_t _type,
               float _damage, int _sid);

    void SetLightningChainTimeOffset(float offset) { lightningChainTimeOffset = offset; }
    void SetCriminal(int eid) { criminal = eid; }

    int idx;  // of the hit within its skill
    int target;
    std::int64_t hp;    // the target's, after the whole message
    std::int16_t type;  // miss, critical, heal, ...
    float damage;       // negative; a heal is positive
    int sid;            // the attacker's entity id
    float timeout;      // game seconds until it is shown without its moment
    float lightningChainTimeOffset = kNotInChain;
    int criminal = 0;  // the entity from which the lightning comes
};

}  // namespace game
