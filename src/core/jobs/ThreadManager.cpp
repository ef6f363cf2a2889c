/*
 * Moves each job from a queue of waiting ones to a worker that runs it, and from there to a list
 * of workers that were told to stop but may still be busy. A stopped worker no longer counts
 * towards the limit, so its place is free at once and CheckExcute fills it from the front of the
 * queue. WaitForStopped looks at the stopped workers only, so QuitGameHandle has to come before it
 * if the running ones are to be waited for as well.
 */
#include "core/jobs/ThreadManager.h"

#include <algorithm>
#include <system_error>
#include <utility>

#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "core/jobs/ThreadEventHelperManager.h"
#include "core/util/Debuger.h"
#include "engine/base/Class.h"
#include "engine/base/Time.h"
#include "engine/system/WebRequest.h"

namespace game {

namespace {

// How long the end of the process waits for jobs.
constexpr std::chrono::seconds kLongestEnd(5);

}  // namespace

ThreadManager::ThreadManager() {
    EventManager::Instance().RegistEvent(EventNameDefine::EVENT_QUIT_GAME, "ThreadManager",
                                         EventHandler::To<&ThreadManager::QuitGameHandle>(this));
}

void ThreadManager::AddEvent(std::shared_ptr<BaseThreadEvent> eventType) {
    waiting_.push_back(std::move(eventType));
    CheckExcute();
}

void ThreadManager::StopEvent(const std::type_info& type) {
    Stop([&](const BaseThreadEvent& job) { return typeid(job) == type; });
    CheckExcute();
}

void ThreadManager::QuitGameHandle() {
    // Needs no CheckExcute afterwards, since this empties the queue too.
    Stop([](const BaseThreadEvent&) { return true; });
}

template <class F>
void ThreadManager::Stop(const F& isMeant) {
    // Waiting jobs go first and never start; they have no worker that would have to end.
    std::erase_if(waiting_, [&](const auto& job) { return isMeant(*job); });
    for (auto& worker : running_) {
        if (!isMeant(worker->Job())) continue;
        worker->Stop();
        // The move leaves a null entry in `running_`, so the loop can go on undisturbed; the erase
        // after it closes the gaps.
        stopped_.push_back(std::move(worker));
    }
    std::erase(running_, nullptr);
}

void ThreadManager::CheckExcute() {
    std::erase_if(stopped_, [](const auto& worker) { return worker->IsOver(); });
    while (running_.size() < ThreadNum && !waiting_.empty()) {
        try {
            // The job leaves the queue only after its worker exists, so a failed start keeps it at
            // the front and in order.
            running_.push_back(std::make_unique<ExecuteThread>(waiting_.front()));
        } catch (const std::system_error& e) {
            // Only the first of several failures in a row is logged; the next successful start
            // arms the message again.
            if (std::exchange(lacksThread_, true)) return;
            return Debuger::LogErrorFormat("a background job has to wait for a thread: {0}",
                                           e.what());
        }
        lacksThread_ = false;
        waiting_.pop_front();
    }
}

void ThreadManager::WaitForStopped() {
    if (engine::Time::IsFixed()) engine::Lockstep::SettleAll();
    // One limit for all workers together: three that hang cost five seconds, not fifteen.
    const auto limit = std::chrono::steady_clock::now() + kLongestEnd;
    for (auto& worker : stopped_) {
        if (worker->WaitForEnd(limit)) continue;
        const BaseThreadEvent& job = worker->Job();
        Debuger::LogErrorFormat("{0} does not come to its end",
                                engine::Class::CompilerName(typeid(job)));
        (void)worker.release();  // its thread still uses it
    }
    stopped_.clear();
    ThreadEventHelperManager::Instance().PrintAllErrorLog();
}

bool ThreadManager::Settle() {
    // Jobs that wait for answers continue together, so that the order of the answers does not
    // matter.
    if (engine::WebRequest::IsUnderWay()) return false;
    bool isQuiet = true;
    for (const auto* workers : {&stopped_, &running_}) {
        for (const auto& worker : *workers) {
            // Each worker gets its step even when an earlier one has already moved, so that they
            // advance together.
            if (worker->Step()) isQuiet = false;
        }
    }
    // One of them may have asked the web for something.
    return isQuiet && !engine::WebRequest::IsUnderWay();
}

}  // namespace game
