#include "core/time/RetryPause.h"

#include <algorithm>
#include <functional>
#include <string>
#include <utility>

#include "engine/system/Device.h"

namespace game {

// By the device, so that two runs on the fixed clock are the same.
RetryPause::RetryPause(float mostSeconds)
    : dice_(static_cast<unsigned>(std::hash<std::string>()(engine::Device::Id()))),
      mostSeconds_(mostSeconds) {}

float RetryPause::Next() {
    const float most = std::exchange(seconds_, std::min(2 * seconds_, mostSeconds_));
    return std::uniform_real_distribution(most / 2, most)(dice_);
}

}  // namespace game
