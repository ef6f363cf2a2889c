#pragma once

#include <functional>
#include <string>

#include "core/events/DataPacket.h"
#include "engine/base/Delegate.h"
#include "engine/base/Math.h"

namespace game {

/// What the sounds need to know of the game. `app` fills it at start; an empty door gives nothing.
struct SoundDoors {
    using Fill = std::function<void(DataPacket& arguments)>;

    /// Asks the data module of the scripts. The answer holds until the next question.
    static inline engine::Delegate<DataPacket::Pointer(const std::string& query, const Fill& fill)>
        scriptData;

    /// Where the local player stands; the zero vector while there is none.
    static inline engine::Delegate<engine::Vector3()> playerPosition;
};

}  // namespace game
