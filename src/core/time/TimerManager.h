#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "core/frame/Singleton.h"
#include "core/time/DateTime.h"

namespace game {

/// The server's clock: the time that the server last sent, and the real seconds since then. A
/// second one follows the account service. Zones west of Greenwich come as the unsigned images of
/// their negative hours.
class TimerManager : public Singleton<TimerManager> {
public:
    /// The server's time in Unix seconds. Until it has sent one, the seconds since start-up.
    std::uint32_t Timestam() const;
    /// The server's local date and time, with the fraction of the second.
    DateTime GetUnifTime() const;

    // The server's time message sets the zone first.
    void SetUnifyTimeZone(std::uint32_t timezone) { uTimeZone = timezone; }
    void RefUnifyTime(std::uint32_t time);

    /// A Unix time as the server's clocks show it, and the same as text by a pattern of `DateTime`.
    DateTime UTCToLocalTime(std::uint32_t time) const;
    std::string UTCToLocalTimeStamp(std::uint32_t time, std::string_view type) const;
    /// The Unix seconds of a date text, read as if its clock stood in zone 0. 0 when it is no date
    /// that fits.
    std::uint32_t DateTimeToStamp(std::string_view strTime) const;
    /// The day of the week, 0 for Sunday.
    int GetIntByDateTime(DateTime dt) const { return dt.DayOfWeek(); }
    /// The offset of the server's zone in seconds.
    std::uint32_t DIFF_TIME_TO_LOCAL_TIME() const { return uTimeZone * 3600; }

    /// The account service's time in Unix seconds.
    std::uint32_t AmsTime() const;
    void SetAmsTime(std::uint32_t value);

    std::uint32_t uTimeZone = 8;  // hours
    float GameSartTime = 0;       // real time at which the server's time came

private:
    friend class Singleton<TimerManager>;
    TimerManager() = default;

    std::uint32_t serverTime_ = 0;
    DateTime serverDate_ = UTCToLocalTime(0);
    std::uint32_t accountTime_ = 0;
    float accountTimeSet_ = 0;  // real time
};

}  // namespace game
