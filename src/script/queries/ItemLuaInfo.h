#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Math.h"

namespace game {

/// The static data of one kind of item, copied from the scripts' tables when it is constructed.
/// For an unknown item only `sid` is set.
struct ItemLuaInfo {
    explicit ItemLuaInfo(std::int32_t staticId);

    /// Wings carry their quality themselves; every other item has that of its kind.
    bool IsWing() const;

    std::int32_t sid;
    std::int32_t iid = 0;
    std::string iname;
    std::int32_t ibindtype = 0;
    std::int32_t icate = 0;
    std::int32_t ijob = 0;
    bool icommon = false;
    std::string idesc;
    std::string iicon;
    std::int32_t ilevel = 0;  // the tables have none
    std::int32_t imaintype = 0;
    std::int32_t imaxstack = 0;
    std::int32_t iorder = 0;
    std::int32_t iprice = 0;
    std::int32_t ishopprice = 0;
    std::int32_t itype = 0;
    std::string iuifun;
    std::int32_t iprop_color = 0;
    std::int32_t iprop_lvl = 0;
    std::int32_t iprop_star = 0;
    std::int32_t ireq_level = 0;
    engine::Vector3 iex_data{0};
    std::string iusedesc;
};

}  // namespace game
