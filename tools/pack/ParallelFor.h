#pragma once

#include <algorithm>
#include <atomic>
#include <cstddef>
#include <thread>
#include <vector>

namespace game::pack {

/// Calls `work` for each item, on all cores. It must not throw.
template <class T, class F>
void ParallelFor(std::vector<T>& items, const F& work) {
    std::atomic<std::size_t> next = 0;
    const auto drain = [&] {
        for (std::size_t i = next++; i < items.size(); i = next++) work(items[i]);
    };
    const auto count = std::min<std::size_t>(std::thread::hardware_concurrency(), items.size());
    std::vector<std::jthread> threads;
    for (std::size_t i = 1; i < count; ++i) threads.emplace_back(drain);
    drain();
}

}  // namespace game::pack
