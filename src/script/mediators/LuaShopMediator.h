#pragma once

#include <cstdint>
#include <map>
#include <optional>

namespace game {

/// One thing that a shop sells.
struct ShopRow {
    std::int32_t iid = 0;  // its place in the shop, from 1 on
    std::int32_t itemid = 0;
    std::int32_t price = 0;
    std::int16_t moneytype = 0;
    std::int32_t limitBuyCount = 0;
};

/// The shops, which the scripts keep in their table "ShopMediator".
class LuaShopMediator {
public:
    using Rows = std::map<std::int32_t, ShopRow>;  // by their places

    /// Nothing while the scripts have no shops at all; empty for a shop that they do not know.
    static std::optional<Rows> GetShopTypeData(std::int32_t index);
    /// A row of zeros for a thing that the shop does not have.
    static std::optional<ShopRow> GetShopTypeDataIid(std::int32_t index, std::int32_t iid);
    static void SendBuyItemInShopRequest(std::int32_t shopid, std::int32_t iid, std::int32_t cnt);
};

}  // namespace game
