/*
 * Holds timers in two maps: new ones wait in the second until a tick merges them into the active
 * map, and removals are gathered as names. OnUpdate applies the removals, merges, runs what is due
 * and then drops the timers that have ended or failed. Adding and removing therefore leave the
 * active map's entries in place while RunTimers walks it; only clear empties it at once.
 */
#include "core/time/TimeMgr.h"

#include <algorithm>

#include "core/frame/Updater.h"
#include "core/time/TimerManager.h"
#include "core/util/Debuger.h"
#include "engine/base/Time.h"

namespace game {

namespace {

constexpr float kHeartbeatSeconds = 0.5f;

// Turns a length into an end: 3 seconds at game time 10 give 13. Any negative length becomes -1,
// no end.
float EndAfter(float seconds) { return seconds < 0 ? -1 : engine::Time::Game() + seconds; }

// Whether a timer calls back now, before its end.
bool IsDue(TimerStruct& timer) {
    if (timer.isAlwaysDrawBack) return true;
    if (timer.contTime < 0) return false;
    timer.curTickTime += engine::Time::Frame();
    if (timer.curTickTime < timer.contTime) return false;
    // Keeps the overshoot, so that the period does not drift: with a period of 1 and 1.2 gathered,
    // 0.2 counts towards the next call. There is at most one call per tick, so after a long frame
    // the calls that are due follow on later ticks.
    timer.curTickTime -= timer.contTime;
    return true;
}

}  // namespace

void TimeMgr::AddTimeInterval(Name ti, std::shared_ptr<TimerStruct> st) {
    // The first timer ever starts the tick; the name keeps it at one.
    Updater::Instance().AddUpdate("TimeMgr", engine::Action::To<&TimeMgr::OnUpdate>(this));
    if (!ti || !st) return;

    const float end = EndAfter(st->time);
    // The known timer is changed in place, so whoever holds a pointer to it still holds the one
    // that runs; `st` itself is not kept.
    if (TimerStruct* known = Find(*ti)) {
        known->drawback = st->drawback;
        known->isAlwaysDrawBack = st->isAlwaysDrawBack;
        known->time = end;
    } else {
        st->time = end;
        waiting_.emplace(*ti, std::move(st));
    }
    // Adding a name again cancels a removal that is still pending; otherwise the next tick would
    // drop the timer.
    std::erase(removed_, *ti);
}

void TimeMgr::RmvTimeInterval(Name ti) {
    if (!ti || ti->empty()) return;
    if (Find(*ti) != nullptr) removed_.emplace_back(*ti);
}

bool TimeMgr::CheckHasTimeInterval(Name name) const { return GetTimeInterval(name) != nullptr; }

std::shared_ptr<TimerStruct> TimeMgr::GetTimeInterval(Name name) const {
    const auto found = name ? active_.find(*name) : active_.end();
    return found != active_.end() ? found->second : nullptr;
}

void TimeMgr::ResetTime(Name ti, float time) {
    if (const auto timer = GetTimeInterval(ti)) timer->time = EndAfter(time);
}

float TimeMgr::GetTime(Name ti) const {
    const TimerStruct* timer = ti && !ti->empty() ? Find(*ti) : nullptr;
    return timer != nullptr ? timer->time - engine::Time::Game() : 0;
}

int TimeMgr::GetTimerCount() const { return static_cast<int>(active_.size()); }

void TimeMgr::clear() { active_.clear(); }

void TimeMgr::OnUpdate() {
    TellScriptsTheTime();
    // Comes before the merge, so that a timer removed before its first tick never calls back.
    for (const std::string& name : removed_) {
        active_.erase(name);
        waiting_.erase(name);
    }
    active_.merge(waiting_);
    waiting_.clear();
    RunTimers();
    for (const std::string& name : removed_) active_.erase(name);
    removed_.clear();
}

TimerStruct* TimeMgr::Find(std::string_view name) const {
    for (const Timers* timers : {&active_, &waiting_}) {
        const auto found = timers->find(name);
        if (found != timers->end()) return found->second.get();
    }
    return nullptr;
}

void TimeMgr::TellScriptsTheTime() {
    // The pause is measured in real time, so the scripts are told at most about twice a second,
    // whatever game time does.
    if (!OpenLuaUpdate || engine::Time::Real() - lastHeartbeat_ <= kHeartbeatSeconds) return;
    lastHeartbeat_ = engine::Time::Real();
    luaTimerCallback(TimerManager::Instance().Timestam());
}

void TimeMgr::RunTimers() {
    const float now = engine::Time::Game();
    for (auto at = active_.begin(); at != active_.end();) {
        const TimerStruct& timer = *at->second;
        // The end itself counts as over; a negative time never does.
        const bool isOver = timer.time >= 0 && now >= timer.time;
        if (!isOver && !IsDue(*at->second)) {
            ++at;
            continue;
        }
        // The callback may do anything to the timers, its own included.
        const std::string name = at->first;
        // Name and callback are copied, because the callback may call clear, which can destroy the
        // entry and the timer.
        const TimeInterval callback = timer.drawback;
        bool goesOn = !isOver && !callback.Expired();
        try {
            callback(name, isOver ? 0 : timer.time - now);
        } catch (const std::exception& e) {  // a script's error brings its call stack along
            Debuger::LogErrorFormat("key:{0} error:{1}", name, e.what());
            goesOn = false;
        }
        if (!goesOn) removed_.push_back(name);
        // Searches by name, since clear may have made `at` invalid. After "b" this finds the next
        // greater name, or the end if the map is empty now.
        at = active_.upper_bound(name);
    }
}

}  // namespace game
