#include <benchmark/benchmark.h>
#include <fcntl.h>
#include <unistd.h>

#include <cstddef>
#include <memory>
#include <string>

#include "engine/asset/Asset.h"
#include "engine/asset/Bundle.h"
#include "tests/TemporaryFolder.h"

namespace engine {
namespace {

/// A bundle of 20 texts, all together as long as asked.
class BundleFile {
public:
    explicit BundleFile(std::size_t size) {
        std::string bytes("VELT\1\0\0\0\4\0Many\x14\0\0\0", 18);
        const auto add = [&](std::size_t number, int width) {
            for (int i = 0; i < width; ++i) bytes += static_cast<char>(number >> (8 * i));
        };
        for (char name = 'a'; name < 'a' + 20; ++name) {
            add(1, 2);
            bytes += name;
            add(4, 2);
            bytes += "text";
            add(size / 20, 4);
        }
        folder_.Write("bundle", bytes + std::string(size / 20 * 20, 'x'));
    }

    std::string Path() const { return folder_ / "bundle"; }

private:
    TemporaryFolder folder_;
};

/// The limit: the file's bytes in new memory.
void ReadBytes(benchmark::State& state) {
    const BundleFile bundle(static_cast<std::size_t>(state.range(0)));
    for (auto _ : state) {
        const int file = open(bundle.Path().c_str(), O_RDONLY);
        const auto size = static_cast<std::size_t>(lseek(file, 0, SEEK_END));
        const std::unique_ptr<char[]> bytes(new char[size]);
        benchmark::DoNotOptimize(pread(file, bytes.get(), size, 0));
        close(file);
    }
}
BENCHMARK(ReadBytes)->Arg(4 << 10)->Arg(256 << 10)->Arg(8 << 20);

void OpenBundle(benchmark::State& state) {
    const BundleFile file(static_cast<std::size_t>(state.range(0)));
    for (auto _ : state) {
        Bundle::OpenFile(file.Path())->Unload(true);
        DeletePending();
    }
}
BENCHMARK(OpenBundle)->Arg(4 << 10)->Arg(256 << 10)->Arg(8 << 20);

/// The same with all its texts taken out.
void OpenBundleAndLoad(benchmark::State& state) {
    RegisterAssetKinds();
    const BundleFile file(static_cast<std::size_t>(state.range(0)));
    for (auto _ : state) {
        Bundle* bundle = Bundle::OpenFile(file.Path());
        for (const std::string& name : bundle->Names()) bundle->Load(name);
        bundle->Unload(true);
        DeletePending();
    }
}
BENCHMARK(OpenBundleAndLoad)->Arg(4 << 10)->Arg(256 << 10)->Arg(8 << 20);

}  // namespace
}  // namespace engine
