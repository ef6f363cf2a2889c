#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "core/Upcall.h"
#include "core/frame/Singleton.h"
#include "engine/base/Delegate.h"

namespace game {

/// Gets the timer's name and the seconds left: 0 at the end, negative for a timer without one.
using TimeInterval = engine::Delegate<void(const std::string&, float)>;

/// One named timer. Whoever added it may keep it, read it and change it while it runs.
struct TimerStruct {
    /// Calls back once, at the end.
    static std::shared_ptr<TimerStruct> Once(float seconds, TimeInterval callback) {
        return std::make_shared<TimerStruct>(seconds, false, std::move(callback), -1.0f);
    }
    /// Calls back on every tick until the end, and then with 0.
    static std::shared_ptr<TimerStruct> Countdown(float seconds, TimeInterval callback) {
        return std::make_shared<TimerStruct>(seconds, true, std::move(callback), -1.0f);
    }
    /// Calls back again and again, until it is removed.
    static std::shared_ptr<TimerStruct> Every(float periodSeconds, TimeInterval callback) {
        return std::make_shared<TimerStruct>(-1.0f, false, std::move(callback), periodSeconds);
    }

    TimerStruct(float t, bool b, TimeInterval d, float period)
        : time(t), isAlwaysDrawBack(b), drawback(std::move(d)), contTime(period) {}

    /// Its length in seconds until it is added, then the game time of its end. Negative for none.
    float time;
    /// Calls back on every tick, else every `contTime` seconds, else only at the end.
    bool isAlwaysDrawBack;
    TimeInterval drawback;
    float contTime;         // negative for none
    float curTickTime = 0;  // gathered towards the next call
};

/// The client's timers, by name, in game time. What is added or removed takes effect at the next
/// tick, so callbacks may do both. A callback that fails is logged and loses its timer; the others
/// go on. The tick also tells the scripts the server's time.
class TimeMgr : public Singleton<TimeMgr> {
public:
    /// Tells the scripts the server's time, in Unix seconds.
    static inline Upcall<void(std::uint32_t)> luaTimerCallback{"TimeMgr::luaTimerCallback"};

    /// Scripts may come without one.
    using Name = std::optional<std::string_view>;

    /// A name that is known keeps its timer and its period; callback, flag and end are taken over.
    void AddTimeInterval(Name ti, std::shared_ptr<TimerStruct> st);
    void RmvTimeInterval(Name ti);

    // These three know active timers only, not those added since the last tick.
    bool CheckHasTimeInterval(Name name) const;
    std::shared_ptr<TimerStruct> GetTimeInterval(Name name) const;
    void ResetTime(Name ti, float time);

    /// The seconds left; 0 for an unknown name.
    float GetTime(Name ti) const;
    int GetTimerCount() const;
    /// Drops the active timers; those added since the last tick stay.
    void clear();

    void OnUpdate();

    /// Whether the scripts hear the server's time.
    bool OpenLuaUpdate = false;

private:
    friend class Singleton<TimeMgr>;
    using Timers = std::map<std::string, std::shared_ptr<TimerStruct>, std::less<>>;

    TimeMgr() = default;
    /// An active timer, or else a waiting one.
    TimerStruct* Find(std::string_view name) const;
    void TellScriptsTheTime();
    void RunTimers();

    Timers active_;
    Timers waiting_;                    // since the last tick
    std::vector<std::string> removed_;  // for the next tick, or for the end of this one
    float lastHeartbeat_ = 0;           // real time
};

}  // namespace game
