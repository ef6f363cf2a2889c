#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "core/events/DataPacket.h"
#include "core/frame/Singleton.h"
#include "net/messages/Records.h"

namespace game {

class MsgPacket;

/// The rankings that the server has sent, by chart type, part and entry id. Only the server and the
/// scripts know what the types and the columns mean. An answer replaces one part and raises no
/// event.
class ChartDataMgr : public Singleton<ChartDataMgr> {
public:
    using Part = std::map<std::int64_t, ChartElem>;
    using Chart = std::map<std::int16_t, Part>;
    /// (number, "") for a numeric column, (-1, text) for a text column, (0, nothing) for none.
    using Cell = std::pair<std::int64_t, std::optional<std::string>>;

    void Init();
    void OnDestroy();

    /// `EVENT_SEND_WORLD_CHART_REQUEST`: the chart type as a short, and the version that the
    /// scripts hold.
    void WorldChartRequestHandle(const DataPacket::Pointer& data);
    void WorldChartRequest(std::int16_t type, std::int32_t version);
    void HandleMessage_MC_World(MsgPacket& netParam);

    void PutSelfRankDataInDic(std::int16_t type, std::int16_t rank) { selfRanks_[type] = rank; }
    /// Of entries with one id the last counts.
    void PutChartDataInDic(std::int16_t chartType, std::int16_t posttimes,
                           std::vector<ChartElem> charts);

    // Null for what has not come; valid until the next answer.
    const Chart* GetChartData(std::int16_t chartType) const;
    const Part* GetChartData(std::int16_t chartType, std::int16_t posttimes) const;
    const ChartElem* GetChartData(std::int16_t chartType, std::int16_t posttimes,
                                  std::int64_t id) const;
    /// Of columns with one number the last counts.
    Cell GetChartData(std::int16_t chartType, std::int16_t posttimes, std::int64_t id, bool isInt,
                      int dataIdx) const;
    /// -1 until the server has reported one.
    std::int16_t GetSelfRankData(std::int16_t type) const;

private:
    friend class Singleton<ChartDataMgr>;
    ChartDataMgr() = default;

    std::map<std::int16_t, Chart> charts_;
    std::map<std::int16_t, std::int16_t> selfRanks_;
};

}  // namespace game
