#pragma once

#include <cstdint>
#include <vector>

#include "net/messages/Records.h"

namespace game {

/// The items of one bag, in the form in which they go to a cross server.
struct ItemObjectBag {
    std::int16_t BagType = 0;
    std::vector<ItemObject> ItemList;
};

/// An item that is offered for sale.
struct sellitem {
    std::int64_t iid = 0;
    std::int32_t selltype = 0;
    std::int32_t sellprice = 0;
    std::int32_t sellcnt = 0;
};

}  // namespace game
