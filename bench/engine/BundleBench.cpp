/*
 * Measures opening a bundle and loading its texts, next to the least that such work can cost.
 * BundleFile writes a bundle of compressed texts to a temporary folder, outside the timed loops.
 * ReadBytes is the yardstick for OpenBundle, and ReadBytesAndDecompress the one for
 * OpenBundleAndLoad; compare them at the same argument, which is the size of the texts before
 * compression.
 */
#include <benchmark/benchmark.h>
#include <fcntl.h>
#include <unistd.h>

#include <cstddef>
#include <memory>
#include <string>
#include <vector>

#include "bench/Compressed.h"
#include "engine/asset/Asset.h"
#include "engine/asset/Bundle.h"
#include "tests/TemporaryFolder.h"

namespace engine {
namespace {

constexpr int kTexts = 20;

/// A bundle of 20 compressed texts, all together as long as asked.
class BundleFile {
public:
    // The division drops the remainder: 4,096 bytes become 20 texts of 204, together 4,080.
    explicit BundleFile(std::size_t size) : textSize_(size / kTexts) {
        const std::string text = SomeText(textSize_);
        std::string stream(ZSTD_compressBound(text.size()), '\0');
        // The buffer has the size of the worst case first and is then cut to what was really
        // written.
        stream.resize(
            ZSTD_compress(stream.data(), stream.size(), text.data(), text.size(), /*level=*/19));
        streamSize_ = stream.size();
        // The length is given because the literal contains zero bytes, at the first of which the
        // string would end otherwise.
        std::string bytes("VELT\2\0\0\0\4\0Many\x14\0\0\0", 18);
        // Appends the lowest bytes of a number, the least significant first: 204 in four bytes is
        // CC 00 00 00.
        const auto add = [&](std::size_t number, int width) {
            for (int i = 0; i < width; ++i) bytes += static_cast<char>(number >> (8 * i));
        };
        for (char name = 'a'; name < 'a' + kTexts; ++name) {
            // Names and kinds are preceded by their length in two bytes, so 1 and 4 have to fit
            // the strings that follow them.
            add(1, 2);
            bytes += name;
            add(4, 2);
            bytes += "text";
            add(textSize_, 4);
            add(streamSize_, 4);
        }
        // The entries all describe the same stream, so it is compressed once and repeated. Nothing
        // follows the streams, on which ReadBytesAndDecompress relies.
        for (int i = 0; i < kTexts; ++i) bytes += stream;
        folder_.Write("bundle", bytes);
    }

    std::string Path() const { return folder_ / "bundle"; }
    std::size_t TextSize() const { return textSize_; }
    std::size_t StreamSize() const { return streamSize_; }

private:
    TemporaryFolder folder_;
    std::size_t textSize_;
    std::size_t streamSize_;
};

struct Bytes {
    std::unique_ptr<char[]> memory;
    std::size_t size;
};

Bytes Read(const BundleFile& bundle) {
    const int file = open(bundle.Path().c_str(), O_RDONLY);
    const auto size = static_cast<std::size_t>(lseek(file, 0, SEEK_END));
    // This memory is not filled with zeros, as that of a string or vector would be, which would
    // add to the limit.
    Bytes bytes{std::unique_ptr<char[]>(new char[size]), size};
    // pread takes its own offset, so it does not matter that lseek has moved to the end.
    benchmark::DoNotOptimize(pread(file, bytes.memory.get(), size, 0));
    close(file);
    return bytes;
}

/// The limit of opening: the file's bytes in new memory.
void ReadBytes(benchmark::State& state) {
    const BundleFile bundle(static_cast<std::size_t>(state.range(0)));
    for (auto _ : state) Read(bundle);
}
BENCHMARK(ReadBytes)->Arg(4 << 10)->Arg(256 << 10)->Arg(8 << 20);

/// And that of loading: these, and the texts.
void ReadBytesAndDecompress(benchmark::State& state) {
    const BundleFile bundle(static_cast<std::size_t>(state.range(0)));
    // Made before the loop, so that its context is reused and not measured.
    const Decompressor decompress(bundle.TextSize());
    for (auto _ : state) {
        const Bytes bytes = Read(bundle);
        std::vector<std::unique_ptr<char[]>> texts;
        for (std::size_t i = kTexts; i > 0; --i) {
            // Finds the streams from the end, without parsing the entries: i = 20 is the first
            // one, i = 1 the last.
            const char* stream = bytes.memory.get() + bytes.size - i * bundle.StreamSize();
            texts.push_back(decompress({stream, bundle.StreamSize()}));
        }
    }
}
BENCHMARK(ReadBytesAndDecompress)->Arg(256 << 10)->Arg(8 << 20);

void OpenBundle(benchmark::State& state) {
    const BundleFile file(static_cast<std::size_t>(state.range(0)));
    for (auto _ : state) {
        // Unloading is timed too; it lets the next round open the file anew.
        Bundle::OpenFile(file.Path())->Unload(true);
        DeletePending();
    }
}
BENCHMARK(OpenBundle)->Arg(4 << 10)->Arg(256 << 10)->Arg(8 << 20);

/// The same with all its texts taken out.
void OpenBundleAndLoad(benchmark::State& state) {
    // Has to come before the first Load and is kept out of the measured time.
    RegisterAssetKinds();
    const BundleFile file(static_cast<std::size_t>(state.range(0)));
    for (auto _ : state) {
        Bundle* bundle = Bundle::OpenFile(file.Path());
        for (const std::string& name : bundle->Names()) bundle->Load(name);
        bundle->Unload(true);
        DeletePending();
    }
}
BENCHMARK(OpenBundleAndLoad)->Arg(256 << 10)->Arg(8 << 20);

}  // namespace
}  // namespace engine
