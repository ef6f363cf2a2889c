#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <vector>

#include "engine/base/Math.h"
#include "script/queries/ItemLuaInfo.h"

namespace game {

/// One item in a bag, with its attributes. Windows and scripts fill it.
struct ItemInfoAll {
    std::int64_t iid = 0;  // of this item
    std::int32_t sid = 0;  // of its kind
    std::int16_t bind = 0;
    std::int16_t curBindState = -1;  // -1: not set
    std::int16_t count = 0;
    std::int64_t largeCount = 0;
    std::int16_t updCount = 0;
    std::int16_t position = 0;
    std::int32_t itemcolor = 0;
    std::shared_ptr<ItemLuaInfo> luainfo;
    std::map<std::int16_t, std::int32_t> itemExAttr;
    std::vector<std::int32_t> itemBasicAttr = std::vector<std::int32_t>(4);
    std::int32_t itemQHAttr = 0;  // of enhancement
    std::int32_t itemBSAttr = 0;  // of gems
    std::int32_t propType = 0;
    float iBasicBattleNum = 0;
    float iEHBattleNum = 0;
    float iBSBattleNum = 0;
    float iRFBattleNum = 0;
    float iTotalBattleNum = 0;
    std::vector<float> itemBattleNum = std::vector<float>(4);
    std::vector<engine::Vector2> iReqAttr;
    std::vector<engine::Vector2> iAttr;
};

}  // namespace game
