#pragma once

#include <memory>
#include <mutex>
#include <thread>
#include <utility>

namespace engine {

/// A thread that begins with a call that may hang for long, such as the lookup of a name. Nobody
/// has to wait for it: the destructor leaves such a thread behind, and then the rest is not run.
class SlowCall {
public:
    /// `rest` gets what `call` returns. `call` must not use anything that may go before it returns.
    /// Throws `std::system_error` when there is no thread to be had.
    template <class Call, class Rest>
    SlowCall(Call call, Rest rest)
        : state_(std::make_shared<State>()),
          thread_([state = state_, call = std::move(call), rest = std::move(rest)] {
              auto result = call();
              if (state->Pass()) rest(std::move(result));
          }) {}
    /// Waits for the rest when it has begun.
    ~SlowCall() { state_->Abandon() ? thread_.detach() : thread_.join(); }
    SlowCall(const SlowCall&) = delete;
    SlowCall& operator=(const SlowCall&) = delete;

private:
    class State {
    public:
        /// The call has returned. False when nobody waits for that any more.
        bool Pass() {
            const std::lock_guard lock(lock_);
            hasPassed_ = true;
            return !isAbandoned_;
        }
        /// False when the call has returned before.
        bool Abandon() {
            const std::lock_guard lock(lock_);
            isAbandoned_ = true;
            return !hasPassed_;
        }

    private:
        std::mutex lock_;
        bool hasPassed_ = false;
        bool isAbandoned_ = false;
    };

    const std::shared_ptr<State> state_;
    std::thread thread_;
};

}  // namespace engine
