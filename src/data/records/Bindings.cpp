#include "data/records/Bindings.h"

#include "data/records/DesItemInfo.h"
#include "data/records/HandleObjects.h"
#include "data/records/ItemInfoAll.h"
#include "data/records/ItemRecords.h"
#include "data/records/SearchValueInfo.h"
#include "data/records/ShopItemData.h"
#include "engine/lua/Describe.h"

namespace game {

using engine::Describe;

namespace {

// Scripts read and write the extra attributes as a whole table.
LuaTable ExtraAttributes(const ItemInfoAll& item) {
    const LuaTable table = LuaComponent::luaEnv().NewTable();
    for (const auto& [index, value] : item.itemExAttr) table->Set(index, value);
    return table;
}

void SetExtraAttributes(ItemInfoAll& item, const LuaTable& table) {
    item.itemExAttr.clear();
    if (!table) return;
    for (const auto& [index, value] : table->Entries()) {
        item.itemExAttr[index.Number<std::int16_t>()] = value.Number<std::int32_t>();
    }
}

std::shared_ptr<ShopItemData> ShopItem(std::int32_t shop, const ShopRow& row) {
    return std::make_shared<ShopItemData>(shop, row);
}

/// By their places in the shop; nil while the scripts have no shops at all.
LuaTable ShopItems(std::int32_t shop) {
    const std::optional<LuaShopMediator::Rows> rows = LuaShopMediator::GetShopTypeData(shop);
    if (!rows) return nullptr;
    LuaTable items = LuaComponent::luaEnv().NewTable();
    for (const auto& [place, row] : *rows) {
        items->Set(place, engine::Bind<std::shared_ptr<ShopItemData>>::To(ShopItem(shop, row)));
    }
    return items;
}

/// An empty record for a place that the shop does not have.
std::shared_ptr<ShopItemData> ShopItemAt(std::int32_t shop, std::int32_t place) {
    const std::optional<ShopRow> row = LuaShopMediator::GetShopTypeDataIid(shop, place);
    if (!row) return nullptr;
    return row->itemid != 0 ? ShopItem(shop, *row) : std::make_shared<ShopItemData>();
}

void DescribeItems() {
    Describe<ItemInfoAll>("ItemInfoAll")
        .Constructor<>()
        .Property<&ExtraAttributes, &SetExtraAttributes>("itemExAttr")
        .Property<&ItemInfoAll::iid>("iid")
        .Property<&ItemInfoAll::sid>("sid")
        .Property<&ItemInfoAll::bind>("bind")
        .Property<&ItemInfoAll::curBindState>("curBindState")
        .Property<&ItemInfoAll::count>("count")
        .Property<&ItemInfoAll::largeCount>("largeCount")
        .Property<&ItemInfoAll::updCount>("updCount")
        .Property<&ItemInfoAll::position>("position")
        .Property<&ItemInfoAll::itemcolor>("itemcolor")
        .Property<&ItemInfoAll::luainfo>("luainfo")
        .Property<&ItemInfoAll::itemBasicAttr>("itemBasicAttr")
        .Property<&ItemInfoAll::itemQHAttr>("itemQHAttr")
        .Property<&ItemInfoAll::itemBSAttr>("itemBSAttr")
        .Property<&ItemInfoAll::propType>("propType")
        .Property<&ItemInfoAll::iBasicBattleNum>("iBasicBattleNum")
        .Property<&ItemInfoAll::iEHBattleNum>("iEHBattleNum")
        .Property<&ItemInfoAll::iBSBattleNum>("iBSBattleNum")
        .Property<&ItemInfoAll::iRFBattleNum>("iRFBattleNum")
        .Property<&ItemInfoAll::iTotalBattleNum>("iTotalBattleNum")
        .Property<&ItemInfoAll::itemBattleNum>("itemBattleNum")
        .Property<&ItemInfoAll::iReqAttr>("iReqAttr")
        .Property<&ItemInfoAll::iAttr>("iAttr");
    Describe<sellitem>("sellitem")
        .Constructor<>()
        .Property<&sellitem::iid>("iid")
        .Property<&sellitem::selltype>("selltype")
        .Property<&sellitem::sellprice>("sellprice")
        .Property<&sellitem::sellcnt>("sellcnt");
}

void DescribeShops() {
    Describe<ShopExData>("ShopExData")
        .Constructor<>()
        .Property<&ShopExData::type>("type")
        .Property<&ShopExData::data>("data");
    Describe<ShopData>("ShopData")
        .Constructor<>()
        .Property<&ShopData::iid>("iid")
        .Property<&ShopData::itemid>("itemid")
        .Property<&ShopData::bind>("bind")
        .Property<&ShopData::moneytype>("moneytype")
        .Property<&ShopData::price>("price")
        .Property<&ShopData::cnt>("cnt")
        .Property<&ShopData::exdatas>("exdatas");
    Describe<ShopItemData>("ShopItemData")
        .Constructor<>()
        .Property<&ShopItemData::shopid>("shopid")
        .Property<&ShopItemData::shopdata>("shopdata")
        .Property<&ShopItemData::isFresh>("isFresh")
        .Property<&ShopItemData::curCount>("curCount")
        .Property<&ShopItemData::go>("go")
        .Property<&ShopItemData::itemHasBind>("itemHasBind")
        .Property<&ShopItemData::limitBuyFuncId>("limitBuyFuncId")
        .Property<&ShopItemData::limitCurBuy>("limitCurBuy")
        .Property<&ShopItemData::limitBuyCount>("limitBuyCount")
        .Property<&ShopItemData::curRemainCnt>("curRemainCnt")
        .Property<&ShopItemData::hasTagFlag>("hasTagFlag")
        .Property<&ShopItemData::curCanBuy>("curCanBuy")
        .Property<&ShopItemData::LevelReach>("LevelReach")
        .Property<&ShopItemData::LevelLimit>("LevelLimit");
    Describe<LuaShopMediator>("LuaShopMediator")
        .Static<&ShopItems>("GetShopTypeData")
        .Static<&ShopItemAt>("GetShopTypeDataIid")
        .Static<&LuaShopMediator::SendBuyItemInShopRequest>("SendBuyItemInShopRequest");
}

void DescribeTitles() {
    Describe<DesType>("DesType")
        .Enumerator("Act", DesType::Act)
        .Enumerator("Vip", DesType::Vip)
        .Enumerator("Ach", DesType::Ach)
        .Enumerator("Limited", DesType::Limited);
    Describe<DesName>("DesName")
        .Enumerator("NULL", DesName::Null)
        .Enumerator("FirstSoldier", DesName::FirstSoldier)
        .Enumerator("FirstRabbi", DesName::FirstRabbi)
        .Enumerator("FirstTaoist", DesName::FirstTaoist)
        .Enumerator("Cut", DesName::Cut)
        .Enumerator("Stand", DesName::Stand)
        .Enumerator("Him", DesName::Him)
        .Enumerator("Battle", DesName::Battle)
        .Enumerator("OverLord", DesName::OverLord)
        .Enumerator("Hero", DesName::Hero)
        .Enumerator("NoOne", DesName::NoOne)
        .Enumerator("SoldierHonour", DesName::SoldierHonour)
        .Enumerator("RabbiHonour", DesName::RabbiHonour)
        .Enumerator("TaoistHonour", DesName::TaoistHonour)
        .Enumerator("Embarrass", DesName::Embarrass)
        .Enumerator("RichTall", DesName::RichTall)
        .Enumerator("RichPretty", DesName::RichPretty)
        .Enumerator("RealRichTall", DesName::RealRichTall)
        .Enumerator("RealRichPretty", DesName::RealRichPretty)
        .Enumerator("Mars", DesName::Mars)
        .Enumerator("Gamo", DesName::Gamo)
        .Enumerator("Duel", DesName::Duel)
        .Enumerator("Invincible", DesName::Invincible)
        .Enumerator("MarryMan", DesName::MarryMan)
        .Enumerator("MarryWoman", DesName::MarryWoman)
        .Enumerator("Ward", DesName::Ward)
        .Enumerator("Unmatch", DesName::Unmatch);
    Describe<DesItemInfo>("DesItemInfo")
        .Constructor<>()
        .Property<&DesItemInfo::index>("index")
        .Property<&DesItemInfo::desName>("desName")
        .Property<&DesItemInfo::DesRare>("DesRare")
        .Property<&DesItemInfo::desType>("desType")
        .Property<&DesItemInfo::GetReason>("GetReason")
        .Property<&DesItemInfo::ActiveReason>("ActiveReason")
        .Property<&DesItemInfo::GetCons>("GetCons")
        .Property<&DesItemInfo::Repel>("Repel")
        .Property<&DesItemInfo::KeepTime>("KeepTime")
        .Property<&DesItemInfo::isActive>("isActive")
        .Property<&DesItemInfo::isShow>("isShow")
        .Property<&DesItemInfo::AddNature>("AddNature")
        .Property<&DesItemInfo::geneid>("geneid");
}

template <class Record>
void DescribeHandleObject(const char* name) {
    Describe<Record>(name)
        .template Constructor<engine::SceneObject*, std::string>()
        .template Property<&Record::mObj>("mObj")
        .template Property<&Record::mMethodName>("mMethodName");
}

}  // namespace

void DescribeRecords() {
    DescribeItems();
    DescribeShops();
    DescribeTitles();
    DescribeHandleObject<HandleHttpObject>("HandleHttpObject");
    DescribeHandleObject<HandleMessageObject>("HandleMessageObject");
    Describe<SearchValueInfo>("SearchValueInfo")
        .Constructor<>()
        .Property<&SearchValueInfo::value>("value")
        .Property<&SearchValueInfo::key>("key")
        .Property<&SearchValueInfo::luaValueInfo>("luaValueInfo");
}

}  // namespace game
