#include "combat/hits/KeyHitInfo.h"

#include "engine/base/Time.h"

namespace game {

KeyHitInfo::KeyHitInfo(float _timeout, int _idx, int _target, std::int64_t _hp, std::int16_t _type,
                       float _damage, int _sid)
    : idx(_idx),
      target(_target),
      hp(_hp),
      type(_type),
      damage(_damage),
      sid(_sid),
      timeout(Scaled(_timeout)) {}

float KeyHitInfo::Scaled(float seconds) {
    // While the game stands still the quotient would be a time that never runs out.
    const float scale = engine::Time::Scale();
    return scale > 0 ? seconds / scale : seconds;
}

}  // namespace game
