/*
 * Fills a plain struct from one answer packet, cell by cell, so that later queries cannot change
 * it.
 */
#include "script/queries/ItemLuaInfo.h"

#include "script/queries/FuncIDMgr.h"
#include "script/queries/Query.h"

namespace game {

ItemLuaInfo::ItemLuaInfo(std::int32_t staticId) : sid(staticId) {
    const DataPacket::Pointer answer = Query("onGetItemAllData", sid);
    // The header's defaults stay in place: zeros, false and empty texts.
    if (!answer) return;
    // Cell numbers follow the scripts' order, not that of the members; a missing text becomes
    // empty.
    const auto text = [&](std::int16_t cell) { return answer->GetString(cell).value_or(""); };
    iid = answer->GetInt(0);
    iname = text(1);
    ibindtype = answer->GetInt(2);
    icate = answer->GetInt(3);
    ijob = answer->GetInt(4);
    icommon = answer->GetBool(5);
    idesc = text(6);
    iicon = text(7);
    imaxstack = answer->GetInt(8);
    iorder = answer->GetInt(9);
    iprice = answer->GetInt(10);
    ishopprice = answer->GetInt(11);
    itype = answer->GetInt(12);
    iuifun = text(13);
    imaintype = answer->GetInt(14);
    iprop_color = answer->GetInt(15);
    iprop_lvl = answer->GetInt(16);
    iprop_star = answer->GetInt(17);
    ireq_level = answer->GetInt(18);
    // Three cells make up this one vector, so the next text is in cell 22.
    iex_data = engine::Vector3(answer->GetInt(19), answer->GetInt(20), answer->GetInt(21));
    iusedesc = text(22);
}

bool ItemLuaInfo::IsWing() const {
    // Asks FuncIDMgr directly, so an id that the scripts lack throws here instead of becoming -1.
    return itype == FuncIDMgr::Instance().GetFuncID("ItemProp.ItemType_Equip_Wing");
}

}  // namespace game
