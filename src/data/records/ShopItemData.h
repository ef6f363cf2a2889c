#pragma once

#include <cstdint>
#include <memory>

#include "engine/scene/SceneObject.h"
#include "net/messages/Records.h"
#include "script/mediators/LuaShopMediator.h"

namespace game {

/// The state of one entry in a shop window.
struct ShopItemData {
    ShopItemData() = default;
    /// From what `LuaShopMediator` has read; the window fills the rest.
    ShopItemData(std::int32_t shop, const ShopRow& row)
        : shopid(shop),
          shopdata(std::make_shared<ShopData>(ShopData{.iid = row.iid,
                                                       .itemid = row.itemid,
                                                       .moneytype = row.moneytype,
                                                       .price = row.price})),
          limitBuyCount(row.limitBuyCount) {}

    std::int32_t shopid = 0;
    std::shared_ptr<ShopData> shopdata;
    bool isFresh = false;
    std::int32_t curCount = 0;
    engine::Handle<engine::SceneObject> go;  // its cell
    bool itemHasBind = false;
    std::int16_t limitBuyFuncId = 0;
    std::int32_t limitCurBuy = 0;
    std::int32_t limitBuyCount = 0;
    std::int32_t curRemainCnt = 0;
    std::int32_t hasTagFlag = -1;
    bool curCanBuy = true;
    bool LevelReach = false;
    std::int32_t LevelLimit = 0;
};

}  // namespace game
