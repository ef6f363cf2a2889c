#pragma once

#include <cstdint>

namespace game {

/// The layers of windows, each the root of that name below "UIRoot". The scene decides which one
/// covers which.
enum class PanelLvlEnum : std::int32_t {
    FirstUI = 1,
    NotifyLv1 = 2,
    SecondUI = 3,
    NotifyLv2 = 4,
    PopWindowUI = 5,
    NotifyLv3 = 6,
    LoadUI = 7
};

}  // namespace game
