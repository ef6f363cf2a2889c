#include "core/time/TimerBindings.h"

#include <optional>
#include <string_view>
#include <utility>

#include "core/events/DataPacket.h"
#include "core/events/DataPacketPool.h"
#include "core/time/DateTime.h"
#include "core/time/DelayAction.h"
#include "core/time/DelayedTaskMgr.h"
#include "core/time/TimeMgr.h"
#include "core/time/TimerManager.h"
#include "core/time/TimersManager.h"
#include "engine/lua/Describe.h"

namespace game {

namespace {

/// The packet pool as Lua sees it. The hot-update module uses the pool itself.
class DataPacketPoolFacade {};

template <class T>
engine::Describe<T> DescribePool(const char* name) {
    return engine::Describe<T>(name)
        .template Static<&DataPacketPool::newDataPacket>("newDataPacket")
        .template Static<&DataPacketPool::retainDataPacket>("retainDataPacket")
        .template Static<&DataPacketPool::destroyDataPacket>("destroyDataPacket")
        .template Static<&DataPacketPool::Clear>("Clear")
        .template Static<&DataPacketPool::SetBool>("SetBool")
        .template Static<&DataPacketPool::SetChar>("SetChar")
        .template Static<&DataPacketPool::SetShort>("SetShort")
        .template Static<&DataPacketPool::SetInt>("SetInt")
        .template Static<&DataPacketPool::SetUInt>("SetUInt")
        .template Static<&DataPacketPool::SetLong>("SetLong")
        .template Static<&DataPacketPool::SetFloat>("SetFloat")
        .template Static<&DataPacketPool::SetString>("SetString")
        .template Static<&DataPacketPool::SetGo>("SetGo")
        .template Static<&DataPacketPool::SetPacket>("SetPacket")
        .template Static<&DataPacketPool::SetObject>("SetObject")
        .template Static<&DataPacketPool::GetBool>("GetBool")
        .template Static<&DataPacketPool::GetChar>("GetChar")
        .template Static<&DataPacketPool::GetShort>("GetShort")
        .template Static<&DataPacketPool::GetInt>("GetInt")
        .template Static<&DataPacketPool::GetUInt>("GetUInt")
        .template Static<&DataPacketPool::GetLong>("GetLong")
        .template Static<&DataPacketPool::GetFloat>("GetFloat")
        .template Static<&DataPacketPool::GetString>("GetString")
        .template Static<&DataPacketPool::GetGo>("GetGo")
        .template Static<&DataPacketPool::GetPacket>("GetPacket")
        .template Static<&DataPacketPool::GetObject>("GetObject");
}

// A script's missing key is refused like an empty one.
bool AddTimer(TimersManager& timers, std::optional<std::string_view> key, float duration,
              TimersManager::TimerManagerHandler handler) {
    return timers.AddTimer(key.value_or(""), duration, std::move(handler));
}
bool AddTimerArgs(TimersManager& timers, std::optional<std::string_view> key, float duration,
                  TimersManager::TimerManagerHandlerArgs handler, engine::Args args) {
    return timers.AddTimer(key.value_or(""), duration, std::move(handler), std::move(args));
}

}  // namespace

void DescribeTimers() {
    engine::Describe<DataPacket>("DataPacket")
        .Constructor<>()
        .Method<&DataPacket::SetBool>("SetBool")
        .Method<&DataPacket::SetChar>("SetChar")
        .Method<&DataPacket::SetShort>("SetShort")
        .Method<&DataPacket::SetInt>("SetInt")
        .Method<&DataPacket::SetUInt>("SetUInt")
        .Method<&DataPacket::SetLong>("SetLong")
        .Method<&DataPacket::SetFloat>("SetFloat")
        .Method<&DataPacket::SetString>("SetString")
        .Method<&DataPacket::SetGo>("SetGo")
        .Method<&DataPacket::SetPacket>("SetPacket")
        .Method<&DataPacket::SetObject>("SetObject")
        .Method<&DataPacket::SetPacketIndex>("SetPacketIndex")
        .Method<&DataPacket::GetBool>("GetBool")
        .Method<&DataPacket::GetChar>("GetChar")
        .Method<&DataPacket::GetShort>("GetShort")
        .Method<&DataPacket::GetInt>("GetInt")
        .Method<&DataPacket::GetUInt>("GetUInt")
        .Method<&DataPacket::GetLong>("GetLong")
        .Method<&DataPacket::GetFloat>("GetFloat")
        .Method<&DataPacket::GetString>("GetString")
        .Method<&DataPacket::GetGo>("GetGo")
        .Method<&DataPacket::GetPacket>("GetPacket")
        .Method<&DataPacket::GetObject>("GetObject")
        .Method<&DataPacket::GetPacketIndex>("GetPacketIndex")
        .Method<&DataPacket::Clear>("Clear")
        .Property<&DataPacket::Count>("Count")
        .Property<&DataPacket::nNonius>("nNonius")
        .Property<&DataPacket::useCnt>("useCnt");
    DescribePool<DataPacketPoolFacade>("DataPacketPoolFacade");
    DescribePool<DataPacketPool>("DataPacketPool")
        .Static<&DataPacketPool::SetPacketIndex>("SetPacketIndex")
        .Static<&DataPacketPool::GetPacketIndex>("GetPacketIndex")
        .Static<&DataPacketPool::GetCount>("GetCount")
        .Static<&DataPacketPool::Count>("Count");

    engine::Describe<TimerStruct>("TimerStruct")
        .Constructor<float, bool, TimeInterval, float>()
        .Property<&TimerStruct::time>("time")
        .Property<&TimerStruct::isAlwaysDrawBack>("isAlwaysDrawBack")
        .Property<&TimerStruct::drawback>("drawback")
        .Property<&TimerStruct::contTime>("contTime")
        .Property<&TimerStruct::curTickTime>("curTickTime");
    engine::Describe<TimeMgr>("TimeMgr")
        .StaticProperty<&TimeMgr::Instance>("Instance")
        .Property<&TimeMgr::OpenLuaUpdate>("OpenLuaUpdate")
        .Method<&TimeMgr::AddTimeInterval>("AddTimeInterval")
        .Method<&TimeMgr::RmvTimeInterval>("RmvTimeInterval")
        .Method<&TimeMgr::CheckHasTimeInterval>("CheckHasTimeInterval")
        .Method<&TimeMgr::GetTimeInterval>("GetTimeInterval")
        .Method<&TimeMgr::GetTime>("GetTime")
        .Method<&TimeMgr::ResetTime>("ResetTime")
        .Method<&TimeMgr::clear>("clear")
        .Method<&TimeMgr::GetTimerCount>("GetTimerCount")
        .Method<&TimeMgr::OnUpdate>("OnUpdate");
    engine::Describe<DelayAction>("DelayAction").Static<&DelayAction::DelayInvoke>("DelayInvoke");

    engine::Describe<TimersManager>("TimersManager")
        .StaticProperty<&TimersManager::Instance>("Instance")
        .Method<&AddTimer>("AddTimer")
        .Method<&AddTimerArgs>("AddTimer")
        .Method<&TimersManager::Destroy>("Destroy");
    engine::Describe<DelayedTaskMgr>("DelayedTaskMgr")
        .StaticProperty<&DelayedTaskMgr::Instance>("Instance")
        .Method<&DelayedTaskMgr::AddTask>("AddTask")
        .Method<&DelayedTaskMgr::DelTask>("DelTask");

    engine::Describe<DateTime>("DateTime")
        .Property<&DateTime::Year>("Year")
        .Property<&DateTime::Month>("Month")
        .Property<&DateTime::Day>("Day")
        .Property<&DateTime::Hour>("Hour")
        .Property<&DateTime::Minute>("Minute")
        .Property<&DateTime::Second>("Second");
    engine::Describe<TimerManager>("TimerManager")
        .StaticProperty<&TimerManager::Instance>("Instance")
        .Property<&TimerManager::uTimeZone>("uTimeZone")
        .Property<&TimerManager::GameSartTime>("GameSartTime")
        .Property<&TimerManager::Timestam>("Timestam")
        .Property<&TimerManager::DIFF_TIME_TO_LOCAL_TIME>("DIFF_TIME_TO_LOCAL_TIME")
        .Property<&TimerManager::AmsTime, &TimerManager::SetAmsTime>("AmsTime")
        .Method<&TimerManager::SetUnifyTimeZone>("SetUnifyTimeZone")
        .Method<&TimerManager::RefUnifyTime>("RefUnifyTime")
        .Method<&TimerManager::GetUnifTime>("GetUnifTime")
        .Method<&TimerManager::UTCToLocalTime>("UTCToLocalTime")
        .Method<&TimerManager::UTCToLocalTimeStamp>("UTCToLocalTimeStamp")
        .Method<&TimerManager::DateTimeToStamp>("DateTimeToStamp")
        .Method<&TimerManager::GetIntByDateTime>("GetIntByDateTime");
}

}  // namespace game
