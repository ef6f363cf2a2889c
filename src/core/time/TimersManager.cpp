#include "core/time/TimersManager.h"

#include <algorithm>
#include <type_traits>
#include <utility>

#include "core/util/Debuger.h"
#include "engine/base/Time.h"
#include "engine/scene/SceneObject.h"

namespace game {

namespace {

// A step comes at the earliest so much after its time.
constexpr float kStepSlack = 0.03f;

template <class T>
auto* Find(T& timers, std::string_view key) {
    const auto found = timers.find(key);
    return found != timers.end() ? &found->second : nullptr;
}

}  // namespace

// ---- one timer ----

float TimersManager::Timer::Now() const {
    return onGameTime_ ? engine::Time::Game() : engine::Time::Real();
}

float TimersManager::Timer::TimeLeft() const {
    return std::max(0.0f, duration_ - (Now() - start_));
}

void TimersManager::Timer::Break() {
    if (isSuspended_) return;
    isSuspended_ = true;
    suspendedAt_ = engine::Time::Real();
}

void TimersManager::Timer::Resume() {
    if (!isSuspended_) return;
    isSuspended_ = false;
    suspendedSeconds_ += engine::Time::Real() - suspendedAt_;
}

float TimersManager::Timer::RealTime() const { return engine::Time::Real() - suspendedSeconds_; }

void TimersManager::Timer::Run() {
    if (isSuspended_) return;
    // The timer moves on before its handler runs: so one that fails is not called again at once,
    // and what it adds under the same key stays.
    if (mode_ == TIMER_MODE::COUNTTIME) {
        if (Now() - lastStep_ - stepSeconds_ < kStepSlack) return;
        lastStep_ = Now();
        if (--count_ <= 0) isDestroyed_ = true;
    } else {
        if (TimeLeft() > 0) return;
        start_ = Now();
        if (mode_ == TIMER_MODE::NORMAL) isDestroyed_ = true;
    }
    std::visit(
        [this](const auto& handler) {
            using H = std::remove_cvref_t<decltype(handler)>;
            if (handler.Expired()) isDestroyed_ = true;
            if constexpr (std::is_same_v<H, TimerManagerHandler>)
                handler();
            else if constexpr (std::is_same_v<H, TimerManagerHandlerArgs>)
                handler(args_);
            else
                handler(count_, args_);
        },
        handler_);
}

// ---- the service ----

void TimersManager::OnCreated() {
    if (instance_) {
        engine::Destroy(this);
    } else {
        instance_ = this;
    }
}

void TimersManager::OnFrame() {
    std::erase_if(running_, [](const auto& entry) { return entry.second.isDestroyed_; });
    for (const auto& [key, timer] : waiting_) running_.erase(key);
    running_.merge(waiting_);
    for (auto& [key, timer] : running_) timer.Run();
}

bool TimersManager::Add(std::string_view key, TIMER_MODE mode, float duration,
                        Timer::Handler handler, engine::Args args, float stepSeconds, int steps) {
    if (key.empty() || duration < 0) return false;
    Timer timer;
    timer.mode_ = mode;
    timer.handler_ = std::move(handler);
    timer.args_ = std::move(args);
    timer.duration_ = duration;
    timer.stepSeconds_ = stepSeconds;
    timer.count_ = steps;
    timer.start_ = timer.lastStep_ = engine::Time::Real();
    if (Timer* waiting = Find(waiting_, key)) {
        *waiting = std::move(timer);
    } else {
        waiting_.emplace(key, std::move(timer));
    }
    return true;
}

bool TimersManager::AddTimer(std::string_view key, float duration, TimerManagerHandler handler) {
    return Add(key, TIMER_MODE::NORMAL, duration, std::move(handler));
}

bool TimersManager::AddTimer(std::string_view key, float duration, TimerManagerHandlerArgs handler,
                             engine::Args args) {
    return Add(key, TIMER_MODE::NORMAL, duration, std::move(handler), std::move(args));
}

bool TimersManager::AddTimerRepeat(std::string_view key, float duration,
                                   TimerManagerHandler handler) {
    return Add(key, TIMER_MODE::REPEAT, duration, std::move(handler));
}

bool TimersManager::AddTimerRepeat(std::string_view key, float duration,
                                   TimerManagerHandlerArgs handler, engine::Args args) {
    return Add(key, TIMER_MODE::REPEAT, duration, std::move(handler), std::move(args));
}

bool TimersManager::AddTimerCount(std::string_view key, float duration,
                                  TimerManagerCountHandlerArgs handler, engine::Args args) {
    return Add(key, TIMER_MODE::COUNTTIME, duration, std::move(handler), std::move(args), 1,
               static_cast<int>(duration));
}

bool TimersManager::AddTimerCount(std::string_view key, float eachTime, int totalTime,
                                  TimerManagerCountHandlerArgs handler, engine::Args args) {
    return Add(key, TIMER_MODE::COUNTTIME, static_cast<float>(totalTime) * eachTime,
               std::move(handler), std::move(args), eachTime, totalTime);
}

bool TimersManager::Destroy(std::string_view key) {
    if (const auto waiting = waiting_.find(key); waiting != waiting_.end()) waiting_.erase(waiting);
    Timer* running = GetTimer(key);
    if (running != nullptr) running->isDestroyed_ = true;
    return running != nullptr;
}

bool TimersManager::IsHaveTimer(std::string_view key) const {
    const Timer* running = Find(running_, key);
    return waiting_.contains(key) || (running != nullptr && !running->isDestroyed_);
}

bool TimersManager::IsRunning(std::string_view key) const { return running_.contains(key); }

TimersManager::Timer* TimersManager::GetTimer(std::string_view key) { return Find(running_, key); }

int TimersManager::getTimeCount(std::string_view key) const {
    const Timer* timer = Find(running_, key);
    return timer != nullptr ? timer->Count() : 0;
}

float TimersManager::RealGameTime(std::string_view key) const {
    const Timer* timer = Find(running_, key);
    return timer != nullptr ? timer->RealTime() : 0;
}

void TimersManager::BreakTimer(std::string_view key) {
    if (Timer* timer = FindAny(key)) timer->Break();
}

void TimersManager::ResumeTimer(std::string_view key) {
    if (Timer* timer = FindAny(key)) timer->Resume();
}

TimersManager::Timer* TimersManager::FindAny(std::string_view key) {
    Timer* running = GetTimer(key);
    return running != nullptr ? running : Find(waiting_, key);
}

template <class F>
void TimersManager::ForEachRunning(std::string_view prefix, const F& change) {
    for (auto at = running_.lower_bound(prefix);
         at != running_.end() && at->first.starts_with(prefix); ++at) {
        change(*at);
    }
}

void TimersManager::BreakTimerWithPrefix(std::string_view prefix) {
    ForEachRunning(prefix, [](auto& entry) { entry.second.Break(); });
}

void TimersManager::ResumeTimerWithPrefix(std::string_view prefix) {
    ForEachRunning(prefix, [](auto& entry) { entry.second.Resume(); });
}

void TimersManager::ClearTimerWithPrefix(std::string_view prefix) {
    ForEachRunning(prefix, [this](const auto& entry) { Destroy(entry.first); });
}

void TimersManager::SetTimeScale(std::string_view key) {
    Timer* timer = Find(waiting_, key);
    if (timer == nullptr) {
        Debuger::LogError(std::string(key) + " Error");
        return;
    }
    timer->onGameTime_ = true;
    timer->start_ = timer->lastStep_ = engine::Time::Game();
}

void TimersManager::PauseGame() { engine::Time::SetScale(0); }
void TimersManager::PlayGame() { engine::Time::SetScale(1); }

void TimersManager::SlowGamePlay(int slowRate, float) {
    Destroy("SlowGamePlay");
    if (slowRate == 100) PlayGame();
    if (slowRate == 0) PauseGame();
}

engine::Routine TimersManager::DelayToInvokeDo(engine::Action action, float delaySeconds) {
    co_await engine::Wait::Seconds(delaySeconds);
    action();
}

}  // namespace game
