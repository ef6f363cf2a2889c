/*
 * Runs work on a few threads, which start with the first `Run` and take jobs from one queue in
 * order of arrival. `Add` and `Stop` belong to the main thread, as they use `threads_` without the
 * lock, which guards only the queue. Jobs may be dropped or fail silently, so callers must be able
 * to do the work themselves.
 */
#include "engine/base/Background.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <exception>
#include <mutex>
#include <stop_token>
#include <system_error>
#include <thread>
#include <utility>
#include <vector>

namespace engine {

namespace {

constexpr unsigned kMaxThreads = 4;

class Pool {
public:
    void Add(std::function<void()> work) {
        if (threads_.empty()) Start();
        if (threads_.empty()) return;  // whoever needs the result does the work
        {
            const std::lock_guard lock(lock_);
            waiting_.push_back(std::move(work));
        }
        added_.notify_one();
    }

    void Stop() {
        // All are asked before `clear` joins them, so they wind down together. Afterwards no
        // thread is left to share the queue with.
        for (std::jthread& thread : threads_) thread.request_stop();
        threads_.clear();
        waiting_.clear();
    }

private:
    void Start() {
        const unsigned cores = std::thread::hardware_concurrency();
        try {
            // Leaves a core to the main thread: 8 cores give 4 threads, 4 give 3, and 1 or an
            // unknown number, 0, gives 1.
            for (unsigned i = 0; i < std::clamp(cores, 2u, kMaxThreads + 1) - 1; ++i) {
                threads_.emplace_back([this](const std::stop_token& stop) { Work(stop); });
            }
        } catch (const std::system_error&) {  // then there are fewer
        }
    }

    void Work(const std::stop_token& stop) {
        while (true) {
            std::unique_lock lock(lock_);
            if (!added_.wait(lock, stop, [this] { return !waiting_.empty(); })) return;
            // With work waiting, the wait returns true even after a stop.
            if (stop.stop_requested()) return;
            const std::function<void()> work = std::move(waiting_.front());
            waiting_.pop_front();
            // Lets the other threads take jobs while this one runs.
            lock.unlock();
            try {
                work();
            } catch (const std::exception&) {  // the one who needs the result meets it again
            }
        }
    }

    std::mutex lock_;
    std::condition_variable_any added_;
    std::deque<std::function<void()>> waiting_;
    std::vector<std::jthread> threads_;  // of the main thread
};

Pool& ThePool() {
    static Pool& pool = *new Pool;
    return pool;
}

}  // namespace

void Background::Run(std::function<void()> work) { ThePool().Add(std::move(work)); }
void Background::Stop() { ThePool().Stop(); }

}  // namespace engine
