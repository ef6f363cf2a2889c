#pragma once

#include <cstdint>

namespace game {

/// The flags of a map load, which is complete when all are set.
enum class LoadStep : std::int32_t {
    UnloadScene = 0,
    DoNothing = 1,
    PreLoadMonster = 2,
    PreLoadNpc = 3,
    LoadScene = 4,
    LoadHit = 5,
    LoadHeight = 6,
    LoadNav = 7,
    LoadRegion = 8,
    LoadPortal = 9,
    LoadCamera = 10,
    LoadSceneComplete = 11,
    GC = 12,
    Count = 13,  // not a flag
};

/// Returns the enumerator's name, for log lines.
const char* NameOf(LoadStep step);

enum class SwitchSceneMode : std::int32_t {
    NoSwitch = 0,
    NormalSwitch = 1,
    FastSwitch = 2,  // the scene, its heights and its navigation mesh stay
};

}  // namespace game
