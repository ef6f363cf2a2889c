#include <benchmark/benchmark.h>

#include <cstddef>
#include <cstdint>
#include <random>
#include <utility>
#include <vector>

namespace {

struct alignas(64) CacheLine {
    std::uint32_t next;
};

/// One way through all of them, without any order.
std::vector<CacheLine> MakeWay(std::size_t bytes) {
    std::vector<CacheLine> lines(bytes / sizeof(CacheLine));
    for (std::uint32_t i = 0; i < lines.size(); ++i) lines[i].next = i;
    std::minstd_rand random;
    for (std::size_t i = lines.size() - 1; i > 0; --i) {
        std::swap(lines[i].next, lines[random() % i].next);
    }
    return lines;
}

/// What a crowded frame mostly waits for: a read beyond the caches whose place is known only once
/// the one before has come.
void DependentRead(benchmark::State& state) {
    static const std::vector<CacheLine> lines = MakeWay(64 << 20);
    std::uint32_t at = 0;
    for (auto _ : state) benchmark::DoNotOptimize(at = lines[at].next);
}
BENCHMARK(DependentRead);

}  // namespace
