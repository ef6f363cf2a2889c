#pragma once

#include <deque>
#include <exception>
#include <mutex>
#include <optional>
#include <utility>

#include "core/jobs/BaseThreadEvent.h"
#include "core/jobs/BaseThreadEventHelper.h"
#include "core/util/Debuger.h"

namespace game {

/// The front end of a job that parses one kind of map file. Its worker runs until every request has
/// had its result, or has failed; a failure is logged and calls nobody back.
///
/// `E::Load` turns an `In` into an `Out`, or throws.
template <class E, class H, class In, class Out>
class MapJobHelper : public BaseThreadEventHelper<E, H> {
public:
    using CallBack = engine::Delegate<void(const Out&)>;

    /// Also drops the requests that still wait: they are those of an earlier map.
    void Register() override {
        {
            const std::lock_guard lock(ThreadManager::LockObject);
            requests_.clear();
        }
        BaseThreadEventHelper<E, H>::Register();
    }
    void SetCallBack(CallBack callBack) { callBack_ = std::move(callBack); }
    void AddEvent(In info) {
        const std::lock_guard lock(ThreadManager::LockObject);
        requests_.push_back(std::move(info));
    }

    /// Hands over one result.
    bool OnUpdateCheck() override {
        if (const std::optional<Outcome> outcome = Pop(outcomes_)) Deliver(*outcome);
        const std::lock_guard lock(ThreadManager::LockObject);
        return isLoading_ || !requests_.empty() || !outcomes_.empty();
    }

    /// On the worker. Returns false when there was no request.
    bool LoadNext() {
        std::unique_lock lock(ThreadManager::LockObject);
        if (isLoading_) return false;  // a worker that was stopped may make one more pass
        const std::optional<In> info = Pop(requests_);
        if (!info) return false;
        isLoading_ = true;
        lock.unlock();

        Outcome outcome;
        try {
            outcome.result = E::Load(*info);
        } catch (const std::exception& e) {
            outcome.error = E::ErrorLine(*info, e.what());
        }
        lock.lock();
        outcomes_.push_back(std::move(outcome));
        isLoading_ = false;
        return true;
    }

private:
    struct Outcome {
        std::optional<Out> result;
        std::string error;
    };

    template <class T>
    static std::optional<T> Pop(std::deque<T>& queue) {
        const std::lock_guard lock(ThreadManager::LockObject);
        if (queue.empty()) return std::nullopt;
        std::optional<T> first = std::move(queue.front());
        queue.pop_front();
        return first;
    }

    void Deliver(const Outcome& outcome) {
        if (!outcome.result) return Debuger::LogError(outcome.error);
        try {
            callBack_(*outcome.result);
        } catch (const std::exception& e) {
            Debuger::LogError(e);  // the polls go on
        }
    }

    CallBack callBack_;
    // Guarded by `ThreadManager::LockObject`.
    std::deque<In> requests_;
    std::deque<Outcome> outcomes_;
    bool isLoading_ = false;
};

}  // namespace game
