#pragma once

#include <mutex>
#include <optional>
#include <utility>

#include "core/jobs/BaseThreadEventHelper.h"

namespace game {

/// The front end of a job that turns one input into one result, and then ends. The worker owns its
/// input, so nothing that the main thread changes meanwhile reaches it.
template <class E, class H, class In, class Out>
class OneShotHelper : public BaseThreadEventHelper<E, H> {
public:
    using Input = In;
    using Result = Out;
    using CallBack = engine::Delegate<void(const Result&)>;

    /// Before `Register`. `callBack` runs on the main thread.
    void SetData(Input input, CallBack callBack) {
        callBack_ = std::move(callBack);
        const std::lock_guard lock(this->lockObject);
        input_ = std::move(input);
        result_.reset();
    }

    /// For the worker: returns the input, once.
    std::optional<Input> Take() {
        const std::lock_guard lock(this->lockObject);
        return std::exchange(input_, std::nullopt);
    }

    void Finish(Result result) {
        const std::lock_guard lock(this->lockObject);
        result_ = std::move(result);
    }

    bool OnUpdateCheck() override {
        std::optional<Result> result;
        {
            const std::lock_guard lock(this->lockObject);
            result.swap(result_);
        }
        if (!result) return true;
        callBack_(*result);
        return false;
    }

private:
    CallBack callBack_;
    // Guarded by `lockObject`.
    std::optional<Input> input_;
    std::optional<Result> result_;
};

}  // namespace game
