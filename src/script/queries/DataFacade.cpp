/*
 * Wraps script queries as plain values. Cells are read from the answer packet by position, and a
 * missing answer becomes an empty text or a zero size instead of an error.
 */
#include "script/queries/DataFacade.h"

#include "script/queries/Query.h"

namespace game {

namespace {

DataPacket::Pointer MapData(std::int32_t mapid) { return Query("onGetMapData", mapid); }

}  // namespace

std::string DataFacade::GetItemModelPath(std::int32_t sid, bool isUI) {
    const DataPacket::Pointer answer = Query("onGetItemModelPath", sid, isUI);
    return answer ? answer->GetString(0).value_or("") : "";
}

std::string DataFacade::GetMapName(std::int32_t mapid) {
    const DataPacket::Pointer answer = MapData(mapid);
    return answer ? answer->GetString(6).value_or("") : "";
}

engine::Vector2 DataFacade::GetMapSize(std::int32_t mapid, float zoom_rate) {
    const DataPacket::Pointer answer = MapData(mapid);
    if (!answer) return {0, 0};
    // Cells 0 and 1 are whole numbers, widened before scaling: 2000 by 1000 at a zoom of 0.5 gives
    // {1000, 500}.
    return {static_cast<float>(answer->GetInt(0)) * zoom_rate,
            static_cast<float>(answer->GetInt(1)) * zoom_rate};
}

}  // namespace game
