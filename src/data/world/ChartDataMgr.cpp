/*
 * Requests rankings from the server and keeps the answers for lookup. A request comes from a
 * direct call or from a script event, and both end in WorldChartRequest. The answer arrives
 * through the handler that Init registers; it sets the player's own rank for the chart type and
 * replaces one part of the chart. The lookups build on each other, from chart to part to entry to
 * cell, and a missing level carries through as null. Init must run before answers can arrive, and
 * OnDestroy undoes it.
 */
#include "data/world/ChartDataMgr.h"

#include "core/events/EventConnLua.h"
#include "core/events/EventNameDefine.h"
#include "core/util/Debuger.h"
#include "net/messages/MessageFields.h"
#include "net/messages/NetMsgEventManager.h"
#include "net/messages/WorldMessages.h"

namespace game {

namespace {

// Identifies this manager's registrations, so it must be the same in Init and OnDestroy.
// WorldDataMgr registers for MC_World too, under its own name.
constexpr const char* kOwner = "ChartDataMgr";

template <class Map>
const typename Map::mapped_type* Find(const Map* map, typename Map::key_type key) {
    // Accepting null lets the lookups be chained without a check at each level: a missing chart
    // makes the search for its part, and then for its entry, return null as well.
    if (map == nullptr) return nullptr;
    const auto found = map->find(key);
    return found != map->end() ? &found->second : nullptr;
}

}  // namespace

void ChartDataMgr::Init() {
    NetMsgEventManager::Instance().RegistEvent(
        MC_World, kOwner, NetMsgEventHandler::To<&ChartDataMgr::HandleMessage_MC_World>(this));
    EventConnLua::Instance().RegistEvent(
        EventNameDefine::EVENT_SEND_WORLD_CHART_REQUEST, kOwner,
        EventConnLuaHandler::To<&ChartDataMgr::WorldChartRequestHandle>(this));
}

void ChartDataMgr::OnDestroy() {
    NetMsgEventManager::Instance().RemoveEvent(
        MC_World, kOwner, NetMsgEventHandler::To<&ChartDataMgr::HandleMessage_MC_World>(this));
    EventConnLua::Instance().RemoveEvent(
        EventNameDefine::EVENT_SEND_WORLD_CHART_REQUEST, kOwner,
        EventConnLuaHandler::To<&ChartDataMgr::WorldChartRequestHandle>(this));
}

void ChartDataMgr::WorldChartRequestHandle(const DataPacket::Pointer& data) {
    // An event without data asks for chart type 0 with version 0.
    if (!data) return WorldChartRequest(0, 0);
    WorldChartRequest(data->GetShort(0), data->GetInt(1));
}

void ChartDataMgr::WorldChartRequest(std::int16_t type, std::int32_t version) {
    Send(MsgGetWorldChartRequest{.charttype = type, .version = version});
}

void ChartDataMgr::HandleMessage_MC_World(MsgPacket& netParam) {
    // Other messages of MC_World come here too, so nothing may be popped before this test.
    if (netParam.msgID != MsgGetWorldChartNotify::Id) return;
    // Field by field, because the part's number comes last: a frame that is cut short would be
    // stored as part 0.
    const std::int16_t type = netParam.PopShort();
    auto entries = Pop<std::vector<ChartElem>>(netParam);
    // The fields popped below: the version takes 4 bytes, and the part, the rank and the length
    // take 2 each, 4 + 2 + 2 + 2 = 10.
    constexpr std::size_t kTailBytes = 10;
    // Checked before anything is stored, so after a short answer the previous part and rank
    // remain.
    if (netParam.Left() < kTailBytes) {
        return Debuger::LogErrorFormat("the answer for chart {} is cut short", type);
    }
    netParam.PopInt();  // the version
    const std::int16_t part = netParam.PopShort();
    // The rank is kept for each chart type, not for each part, so an answer for any part
    // overwrites it.
    PutSelfRankDataInDic(type, netParam.PopShort());
    netParam.PopShort();  // the length
    PutChartDataInDic(type, part, std::move(entries));
}

void ChartDataMgr::PutChartDataInDic(std::int16_t chartType, std::int16_t posttimes,
                                     std::vector<ChartElem> charts) {
    // Creates the chart and the part if they are new. An empty list thus leaves an empty part,
    // which GetChartData returns as a valid pointer, not as null.
    Part& part = charts_[chartType][posttimes];
    part.clear();
    for (ChartElem& entry : charts) {
        // The id is copied out first, because the entry is moved from in the next statement.
        const std::int64_t id = entry.id;
        part[id] = std::move(entry);
    }
}

const ChartDataMgr::Chart* ChartDataMgr::GetChartData(std::int16_t chartType) const {
    return Find(&charts_, chartType);
}

const ChartDataMgr::Part* ChartDataMgr::GetChartData(std::int16_t chartType,
                                                     std::int16_t posttimes) const {
    return Find(GetChartData(chartType), posttimes);
}

const ChartElem* ChartDataMgr::GetChartData(std::int16_t chartType, std::int16_t posttimes,
                                            std::int64_t id) const {
    return Find(GetChartData(chartType, posttimes), id);
}

ChartDataMgr::Cell ChartDataMgr::GetChartData(std::int16_t chartType, std::int16_t posttimes,
                                              std::int64_t id, bool isInt, int dataIdx) const {
    // Starts as (0, nothing), which tells a missing column from a numeric 0, returned as (0, "").
    Cell cell;
    const ChartElem* entry = GetChartData(chartType, posttimes, id);
    if (entry == nullptr) return cell;
    for (const ChartIntData& column : entry->nums) {
        if (isInt && column.idx == dataIdx) cell = {column.data, ""};
    }
    for (const ChartStrData& column : entry->strs) {
        // Text columns are numbered separately from numeric ones, so isInt decides which list
        // counts when both have a column with this number.
        if (!isInt && column.idx == dataIdx) cell = {-1, column.data};
    }
    return cell;
}

std::int16_t ChartDataMgr::GetSelfRankData(std::int16_t type) const {
    const std::int16_t* rank = Find(&selfRanks_, type);
    return rank != nullptr ? *rank : std::int16_t{-1};
}

}  // namespace game
