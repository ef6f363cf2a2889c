#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "platform/proxy/NativeLayer.h"

namespace game {

/// What reports tell of the character in play. This one has nothing.
class PlatformPlayer {
public:
    virtual ~PlatformPlayer() = default;

    /// `PlayerInfoMgr`
    virtual std::int32_t Diamonds() const { return 0; }
    /// `PlayerInfoMgr.getEntityPAttr` of an id that scripts name, such as
    /// "EntityProp.attr_guild_id".
    virtual std::int64_t Attribute(const std::string&) const { return 0; }
    /// `LuaGuildMediator`
    virtual std::string GuildName() const { return {}; }
};

/// What the platform bridge needs of others. `app` fills it before the game starts.
struct PlatformDoors {
    static inline std::unique_ptr<const PlatformPlayer> player =
        std::make_unique<const PlatformPlayer>();
    static inline std::unique_ptr<NativeLayer> native = std::make_unique<NativeLayer>();
};

}  // namespace game
