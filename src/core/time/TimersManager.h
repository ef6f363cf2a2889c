#pragma once

#include <map>
#include <memory_resource>
#include <string>
#include <string_view>
#include <variant>

#include "engine/base/Delegate.h"
#include "engine/base/Value.h"
#include "engine/scene/Component.h"

namespace game {

enum class TIMER_MODE { NORMAL, REPEAT, COUNTTIME };

/// A second service of timers by name, with its own frame callback. They run once, again and again,
/// or count down in steps, on real time unless they are switched to game time, and can be
/// suspended. What is added or destroyed takes effect at the next frame. A handler that fails ends
/// this frame's pass; it is not called again for the same turn.
class TimersManager : public engine::Component {
public:
    using TimerManagerHandler = engine::Delegate<void()>;
    using TimerManagerHandlerArgs = engine::Delegate<void(const engine::Args&)>;
    /// Gets the number of steps left, too.
    using TimerManagerCountHandlerArgs = engine::Delegate<void(int, const engine::Args&)>;

    class Timer {
    public:
        /// Whether it runs on game time.
        bool TimeScale() const { return onGameTime_; }
        void SetTimeScale(bool onGameTime) { onGameTime_ = onGameTime; }
        /// When this run began, on the timer's clock.
        float StartTime() const { return start_; }
        void SetStartTime(float start) { start_ = start; }
        /// Steps left of a counting timer.
        int Count() const { return count_; }
        /// Time goes on while the timer is suspended: it then calls back when it is resumed.
        float TimeLeft() const;

        void Break();
        void Resume();
        /// Real time less what the timer was suspended.
        float RealTime() const;

    private:
        friend class TimersManager;
        using Handler = std::variant<TimerManagerHandler, TimerManagerHandlerArgs,
                                     TimerManagerCountHandlerArgs>;

        float Now() const;
        void Run();

        TIMER_MODE mode_ = TIMER_MODE::NORMAL;
        Handler handler_;
        engine::Args args_;
        float duration_ = 0;
        float start_ = 0;
        float stepSeconds_ = 0;
        float lastStep_ = 0;
        int count_ = 0;
        bool onGameTime_ = false;
        bool isDestroyed_ = false;  // goes at the next frame
        bool isSuspended_ = false;
        float suspendedAt_ = 0;  // real time
        float suspendedSeconds_ = 0;
    };

    /// The one service, while its component lives. A second component removes itself.
    static TimersManager* Instance() { return instance_.get(); }

    // False when the key is empty or the time negative. A key that is taken gets the new timer.
    bool AddTimer(std::string_view key, float duration, TimerManagerHandler handler);
    bool AddTimer(std::string_view key, float duration, TimerManagerHandlerArgs handler,
                  engine::Args args);
    bool AddTimerRepeat(std::string_view key, float duration, TimerManagerHandler handler);
    bool AddTimerRepeat(std::string_view key, float duration, TimerManagerHandlerArgs handler,
                        engine::Args args);
    /// Steps of one second.
    bool AddTimerCount(std::string_view key, float duration, TimerManagerCountHandlerArgs handler,
                       engine::Args args);
    bool AddTimerCount(std::string_view key, float eachTime, int totalTime,
                       TimerManagerCountHandlerArgs handler, engine::Args args);

    /// True when the timer was running; one that was only added goes, too.
    bool Destroy(std::string_view key);
    bool IsHaveTimer(std::string_view key) const;
    bool IsRunning(std::string_view key) const;
    /// A running timer or null. It lives until a frame drops it.
    Timer* GetTimer(std::string_view key);
    int getTimeCount(std::string_view key) const;

    void BreakTimer(std::string_view key);
    void ResumeTimer(std::string_view key);
    // Running timers only.
    void BreakTimerWithPrefix(std::string_view prefix);
    void ResumeTimerWithPrefix(std::string_view prefix);
    void ClearTimerWithPrefix(std::string_view prefix);
    float RealGameTime(std::string_view key) const;
    /// Switches a timer to game time, as long as it was only added.
    void SetTimeScale(std::string_view key);

    void PauseGame();
    void PlayGame();
    /// A rate of 0 pauses and 100 plays; nothing in between does anything.
    void SlowGamePlay(int slowRate, float slowTime);

    /// For `StartRoutine`.
    static engine::Routine DelayToInvokeDo(engine::Action action, float delaySeconds);

    void OnCreated() override;
    void OnFrame() override;

private:
    using Timers = std::pmr::map<std::pmr::string, Timer, std::less<>>;

    bool Add(std::string_view key, TIMER_MODE mode, float duration, Timer::Handler handler,
             engine::Args args = nullptr, float stepSeconds = 0, int steps = 0);
    /// A running timer, or else a waiting one.
    Timer* FindAny(std::string_view key);
    template <class F>
    void ForEachRunning(std::string_view prefix, const F& change);

    static inline engine::Handle<TimersManager> instance_;

    // Keeps what past timers used for the next ones.
    std::pmr::unsynchronized_pool_resource memory_;
    Timers running_{&memory_};
    Timers waiting_{&memory_};  // since the last frame
};

}  // namespace game
