#pragma once

#include <cstdint>
#include <memory>

#include "platform/proxy/NativeLayer.h"

namespace game {

/// What the character in play has, for reports: `PlayerInfoMgr`. This one has nothing.
class PlatformPlayer {
public:
    virtual ~PlatformPlayer() = default;

    virtual std::int32_t Diamonds() const { return 0; }
    virtual std::int64_t Attribute(std::int16_t /*id*/) const { return 0; }
};

/// What the platform bridge needs of others. `app` fills it before the game starts.
struct PlatformDoors {
    static inline std::unique_ptr<const PlatformPlayer> player =
        std::make_unique<const PlatformPlayer>();
    static inline std::unique_ptr<NativeLayer> native = std::make_unique<NativeLayer>();
};

}  // namespace game
