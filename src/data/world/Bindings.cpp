/*
 * Registers the world data and the rankings, with their managers, for use from scripts. Members
 * that need no conversion are bound directly, while the maps and the pointers returned by lookups
 * pass through the helpers above the registration. These turn a record into a value, a map into a
 * table and a null pointer into an empty value. A script therefore never holds a pointer into a
 * manager's map, which the next answer could invalidate.
 */
#include "data/world/Bindings.h"

#include "data/world/ChartDataMgr.h"
#include "data/world/WorldDataMgr.h"
#include "engine/lua/Describe.h"
#include "script/lua/LuaComponent.h"

namespace game {

using engine::Describe;

namespace {

// Scripts get copies, and maps as tables.
template <class Record>
engine::Value Copied(const Record& entry) {
    return engine::Bind<Record>::To(entry);
}
// Preferred over the overload above for maps, being more specialised. It calls itself for nested
// maps: a chart with part 0 and entry id 5 becomes a table in which the record is at [0][5].
template <class Key, class Entry>
engine::Value Copied(const std::map<Key, Entry>& map) {
    const LuaTable table = LuaComponent::luaEnv().NewTable();
    for (const auto& [key, entry] : map) table->Set(key, Copied(entry));
    return table;
}

// The number of keys selects the overload of GetChartData: one gives a whole chart, two a part,
// three a single entry.
template <class... Keys>
engine::Value CopyOfChartData(const ChartDataMgr& charts, Keys... keys) {
    const auto* found = charts.GetChartData(keys...);
    return found != nullptr ? Copied(*found) : engine::Value();
}

// Needs no copying helper, since this overload already returns its pair by value.
ChartDataMgr::Cell CellOfChart(const ChartDataMgr& charts, std::int16_t type, std::int16_t part,
                               std::int64_t id, bool isInt, int column) {
    return charts.GetChartData(type, part, id, isInt, column);
}

// Copies the whole map for one access, so a script that reads several entries does better to keep
// the table.
engine::Value CopyOfWorldData(const WorldDataMgr& world) { return Copied(world.mWorldDataDic); }

}  // namespace

void DescribeWorldData() {
    // The only record here with a constructor: scripts can build one and pass it to SetWorldData.
    Describe<WorldDataInfo>("WorldDataInfo")
        .Constructor<>()
        .Property<&WorldDataInfo::wid>("wid")
        .Property<&WorldDataInfo::version>("version")
        .Property<&WorldDataInfo::datax>("datax")
        .Property<&WorldDataInfo::datay>("datay")
        .Property<&WorldDataInfo::dataz>("dataz")
        .Property<&WorldDataInfo::datas>("datas");
    Describe<WorldDataMgr>("WorldDataMgr")
        .StaticProperty<&WorldDataMgr::Instance>("Instance")
        .Property<&CopyOfWorldData>("mWorldDataDic")
        .Property<&WorldDataMgr::mChartVersion>("mChartVersion")
        .Method<&WorldDataMgr::SetWorldData>("SetWorldData")
        .Method<&WorldDataMgr::clear>("clear");
    Describe<ChartIntData>("ChartIntData")
        .Property<&ChartIntData::idx>("idx")
        .Property<&ChartIntData::data>("data");
    Describe<ChartStrData>("ChartStrData")
        .Property<&ChartStrData::idx>("idx")
        .Property<&ChartStrData::data>("data");
    Describe<ChartElem>("ChartElem")
        .Property<&ChartElem::id>("id")
        .Property<&ChartElem::nums>("nums")
        .Property<&ChartElem::strs>("strs");
    // The four forms of GetChartData share one name and differ in their argument count: 1, 2, 3 or
    // 5.
    Describe<ChartDataMgr>("ChartDataMgr")
        .StaticProperty<&ChartDataMgr::Instance>("Instance")
        .Method<&ChartDataMgr::WorldChartRequest>("WorldChartRequest")
        .Method<&CopyOfChartData<std::int16_t>>("GetChartData")
        .Method<&CopyOfChartData<std::int16_t, std::int16_t>>("GetChartData")
        .Method<&CopyOfChartData<std::int16_t, std::int16_t, std::int64_t>>("GetChartData")
        .Method<&CellOfChart>("GetChartData")
        .Method<&ChartDataMgr::GetSelfRankData>("GetSelfRankData");
}

}  // namespace game
