/*
 * Reads shop rows out of the script table ShopMediator and sends purchases to it. Each public
 * method goes through Call, which tells a missing table (nullopt) from a missing function or
 * result (an empty Value). The two readers pass that difference on to their callers, and ReadRow
 * turns a script row into a ShopRow.
 */
#include "script/mediators/LuaShopMediator.h"

#include "script/lua/LuaComponent.h"

namespace game {

namespace {

constexpr const char* kTable = "ShopMediator";

/// The first result of a function of the table; nothing without the table.
std::optional<engine::Value> Call(const char* name, const engine::ValueList& arguments) {
    // Looked up on each call, so no stale table is kept here if the scripts replace theirs.
    const engine::Value global = LuaComponent::GetLuaVariables(kTable);
    const auto* table = global.If<LuaTable>();
    if (table == nullptr) return std::nullopt;
    const auto function = engine::LuaFunction::In((*table)->Get(name));
    if (!function) return engine::Value();
    const engine::ValueList results = function->Call(arguments);
    return results.empty() ? engine::Value() : results.front();
}

/// Each of the four numbers has to be there.
ShopRow ReadRow(const engine::LuaTable& row, std::int32_t iid) {
    return {iid, row.Get("sid").Number<std::int32_t>(), row.Get("price").Number<std::int32_t>(),
            row.Get("buytype").Number<std::int16_t>(), row.Get("limitcnt").Number<std::int32_t>()};
}

}  // namespace

std::optional<LuaShopMediator::Rows> LuaShopMediator::GetShopTypeData(std::int32_t index) {
    const std::optional<engine::Value> shop = Call("GetStaticShopDataById", {index});
    if (!shop) return std::nullopt;
    Rows rows;
    if (const auto* table = shop->If<LuaTable>()) {
        // Counts skipped entries too, so a row keeps its place: a table, a number and a table give
        // the keys 1 and 3.
        std::int32_t iid = 0;
        for (const engine::Value& row : (*table)->List()) {
            ++iid;
            if (const auto* fields = row.If<LuaTable>()) rows[iid] = ReadRow(**fields, iid);
        }
    }
    return rows;
}

std::optional<ShopRow> LuaShopMediator::GetShopTypeDataIid(std::int32_t index, std::int32_t iid) {
    const std::optional<engine::Value> row = Call("GetStaticShopItemDataByIid", {index, iid});
    if (!row) return std::nullopt;
    const auto* fields = row->If<LuaTable>();
    // The empty row has iid 0 as well, while a row that was found carries the requested iid.
    return fields != nullptr ? ReadRow(**fields, iid) : ShopRow();
}

void LuaShopMediator::SendBuyItemInShopRequest(std::int32_t shopid, std::int32_t iid,
                                               std::int32_t cnt) {
    Call("SendBuyItemInShopRequest", {shopid, iid, cnt});
}

}  // namespace game
