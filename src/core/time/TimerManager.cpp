#include "core/time/TimerManager.h"

#include <cmath>
#include <limits>
#include <optional>

#include "core/util/Debuger.h"
#include "engine/base/Time.h"

namespace game {

namespace {

std::uint32_t WholeSecondsSince(float start) {
    return static_cast<std::uint32_t>(std::llround(std::trunc(engine::Time::Real() - start)));
}

}  // namespace

std::uint32_t TimerManager::Timestam() const {
    return serverTime_ + WholeSecondsSince(GameSartTime);
}

DateTime TimerManager::GetUnifTime() const {
    return serverDate_ + (engine::Time::Real() - GameSartTime);
}

void TimerManager::RefUnifyTime(std::uint32_t time) {
    serverTime_ = time;
    GameSartTime = engine::Time::Real();
    serverDate_ = UTCToLocalTime(time);
}

DateTime TimerManager::UTCToLocalTime(std::uint32_t time) const {
    const std::int64_t zoneHours = static_cast<std::int32_t>(uTimeZone);
    return DateTime::FromUnixSeconds(time + zoneHours * 3600);
}

std::string TimerManager::UTCToLocalTimeStamp(std::uint32_t time, std::string_view type) const {
    return UTCToLocalTime(time).Text(type);
}

std::uint32_t TimerManager::DateTimeToStamp(std::string_view strTime) const {
    const std::optional<DateTime> date = DateTime::Parse(strTime);
    const double seconds = date ? *date - DateTime::FromUnixSeconds(0) : -1;
    if (seconds >= 0 && seconds <= std::numeric_limits<std::uint32_t>::max()) {
        return static_cast<std::uint32_t>(seconds);
    }
    Debuger::LogError("时间转换失败- - " + std::string(strTime));
    return 0;
}

std::uint32_t TimerManager::AmsTime() const {
    return accountTime_ + WholeSecondsSince(accountTimeSet_);
}

void TimerManager::SetAmsTime(std::uint32_t value) {
    accountTime_ = value;
    accountTimeSet_ = engine::Time::Real();
}

}  // namespace game
