#include "world/map/LoadStep.h"

#include <array>
#include <cstddef>

namespace game {

const char* NameOf(LoadStep step) {
    constexpr std::array kNames{"UnloadScene", "DoNothing",  "PreLoadMonster", "PreLoadNpc",
                                "LoadScene",   "LoadHit",    "LoadHeight",     "LoadNav",
                                "LoadRegion",  "LoadPortal", "LoadCamera",     "LoadSceneComplete",
                                "GC",          "Count"};
    const auto index = static_cast<std::size_t>(step);
    return index < kNames.size() ? kNames[index] : "";
}

}  // namespace game
