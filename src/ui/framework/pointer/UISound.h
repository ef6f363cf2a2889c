#pragma once

#include "core/Upcall.h"

namespace game {

/// The sounds of buttons, by their ids in the scripts' sound table.
struct UISound {
    static constexpr int kClick = 90001;
    static constexpr int kSelect = 90018;
    static constexpr int kRefused = 90024;

    /// `SoundManager::PlaySound`, on the UI channel and beside other sounds.
    static inline Upcall<void(int id)> play{"UISound::play"};
};

}  // namespace game
