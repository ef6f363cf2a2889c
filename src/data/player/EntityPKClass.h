#pragma once

#include <algorithm>
#include <array>
#include <cstddef>
#include <cstdint>

namespace game {

/// The PK modes, which say whom a player may attack, and the list from which one is chosen.
class EntityPKClass {
public:
    enum class EntityPK : std::int32_t {
        pk_Peace = 0,
        pk_Team = 1,
        pk_Guild = 2,
        pk_Red = 3,
        pk_Any = 4,
        pk_Faction = 5,
        pk_FactionMOnly = 6,
        pk_FactionPOnly = 7,
        pk_GuildMOnly = 8,
        pk_GuildPOnly = 9,
        pk_RedAndDog = 10,
        pk_RedOnly = 11,
        pk_GuildAlly = 12,
        pk_QiangZhi = 13,
        pk_Server = 14
    };

    static constexpr std::array pkMode{EntityPK::pk_Peace, EntityPK::pk_Team, EntityPK::pk_QiangZhi,
                                       EntityPK::pk_Server};

    /// -1 for a mode that cannot be chosen.
    static std::int32_t PKModeToIdx(EntityPK mode) {
        const auto found = std::ranges::find(pkMode, mode);
        return found != pkMode.end() ? static_cast<std::int32_t>(found - pkMode.begin()) : -1;
    }
    /// Throws std::out_of_range for a position that the list does not have.
    static EntityPK IdxToPKMode(std::int32_t idx) {
        return pkMode.at(static_cast<std::size_t>(idx));
    }
};

}  // namespace game
