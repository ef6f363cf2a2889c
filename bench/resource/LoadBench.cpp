#include <SDL_image.h>
#include <benchmark/benchmark.h>
#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstddef>
#include <cstdint>
#include <ctime>
#include <memory>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

#include "bench/Compressed.h"
#include "engine/asset/Bundle.h"
#include "engine/draw/assets/AssetKinds.h"
#include "engine/draw/assets/Texture.h"
#include "engine/system/Window.h"
#include "resource/bundles/ResourceManager.h"
#include "tests/resource/Package.h"

namespace game {
namespace {

constexpr int kHosts = 1000;  // each needs one or two of as many others
constexpr std::size_t kTextSize = 4096;

/// A PNG file of 1024 x 1024 pixels that does not compress to nothing.
std::string Picture() {
    constexpr int kSide = 1024;
    SDL_Surface* surface =
        SDL_CreateRGBSurfaceWithFormat(0, kSide, kSide, 32, SDL_PIXELFORMAT_RGBA32);
    auto* pixels = static_cast<std::uint32_t*>(surface->pixels);
    for (std::uint32_t i = 0; i < kSide * kSide; ++i) pixels[i] = i * i / 64;
    std::string bytes(std::size_t{8} * kSide * kSide, 0);
    SDL_RWops* file = SDL_RWFromMem(bytes.data(), static_cast<int>(bytes.size()));
    IMG_SavePNG_RW(surface, file, 0);
    bytes.resize(static_cast<std::size_t>(SDL_RWtell(file)));
    SDL_RWclose(file);
    SDL_FreeSurface(surface);
    return bytes;
}

/// A package of small texts and a large picture, old enough for the loader to trust its files'
/// dates.
const Package& SomeBundles() {
    static const Package& package = *new Package([] {
        engine::Time::Start();
        engine::RegisterAssetKinds();
        engine::RegisterDrawKinds();
        Package::Files files = {{"hot_fix_file/Picture.png", Picture()}};
        const std::string text = SomeText(kTextSize);
        std::string table;
        for (int i = 0; i < kHosts; ++i) {
            const std::string number = std::to_string(i);
            files.emplace_back("hot_fix_file/Host/" + number + ".txt", text);
            files.emplace_back("hot_fix_file/Part/" + number + ".txt", text);
            table += "Host/" + number + ".velt3d\tPart/" + number + ".velt3d;Part/" +
                     std::to_string(i / 3) + ".velt3d\n";
        }
        files.emplace_back("hot_fix_file/asset_bundle_rely_table.txt", table);
        return files;
    }());
    static const bool isOld = [] {
        std::this_thread::sleep_for(std::chrono::milliseconds(1100));
        return true;
    }();
    benchmark::DoNotOptimize(isOld);
    return package;
}

void UnloadAll() {
    for (int i = 0; i < kHosts; ++i) {
        ResLoadDataManager::Instance().Unload(BundlePath::Of("Host/" + std::to_string(i)), true);
    }
    engine::DeletePending();
}

/// The limit: the bytes of all files in new memory, and the text of each that is asked for.
void ReadBytes(benchmark::State& state) {
    std::vector<std::string> files;
    for (const char* folder : {"/Host/", "/Part/"}) {
        for (int i = 0; i < kHosts; ++i) {
            files.push_back(SomeBundles().Folder() / "out/hot_fix_file" + folder +
                            std::to_string(i) + ".velt3d");
        }
    }
    const Decompressor decompress(kTextSize);
    for (auto _ : state) {
        std::vector<std::unique_ptr<char[]>> all;
        std::vector<std::unique_ptr<char[]>> texts;
        for (const std::string& path : files) {
            const int file = open(path.c_str(), O_RDONLY);
            const auto size = static_cast<std::size_t>(lseek(file, 0, SEEK_END));
            all.emplace_back(new char[size]);
            benchmark::DoNotOptimize(pread(file, all.back().get(), size, 0));
            close(file);
            if (all.size() > kHosts) continue;
            const std::string_view bytes(all.back().get(), size);
            texts.push_back(decompress(bytes.substr(bytes.find("\x28\xB5\x2F\xFD"))));
        }
        state.PauseTiming();
        all.clear();
        texts.clear();
        state.ResumeTiming();
    }
}
BENCHMARK(ReadBytes)->Unit(benchmark::kMillisecond);

/// At most 1.5 times as long. All but the first time, the files need not be hashed any more.
void LoadBundles(benchmark::State& state) {
    SomeBundles();
    for (auto _ : state) {
        for (int i = 0; i < kHosts; ++i) {
            if (ResourceManager::Instance().LoadBundle("Host/" + std::to_string(i), true, false) ==
                nullptr) {
                state.SkipWithError("there is no text");
            }
        }
        state.PauseTiming();
        UnloadAll();
        state.ResumeTiming();
    }
}
BENCHMARK(LoadBundles)->Unit(benchmark::kMillisecond);

/// What this thread has worked, whoever else wanted the processor.
double WorkedMilliseconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

/// The same over many frames, as fast as they come, and what the worst of them spent on it: 4 ms at
/// most.
void StepLoadBundles(benchmark::State& state) {
    SomeBundles();
    double longest = 0;
    for (auto _ : state) {
        int waiting = kHosts;
        const auto count =
            ResourceManager::LoadComp::Closure([&](engine::Object*, int) { --waiting; });
        for (int i = 0; i < kHosts; ++i) {
            ResourceManager::Instance().StepLoadBundle("Host/" + std::to_string(i), count, 0, true,
                                                       false);
        }
        while (waiting > 0) {
            const double start = WorkedMilliseconds();
            RunFrames();
            longest = std::max(longest, WorkedMilliseconds() - start);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        state.PauseTiming();
        UnloadAll();
        state.ResumeTiming();
    }
    state.counters["longest_ms"] = longest;
}
BENCHMARK(StepLoadBundles)->Unit(benchmark::kMillisecond)->UseRealTime();

/// What one large picture costs a frame at the most. With a window: only then is it decoded while
/// it loads.
void StepLoadPicture(benchmark::State& state) {
    SomeBundles();
    engine::Window::Open({.width = 16, .height = 16, .offscreen = true});
    double longest = 0;
    for (auto _ : state) {
        bool isWaiting = true;
        const auto done = ResourceManager::LoadComp::Closure([&](engine::Object* asset, int) {
            isWaiting = false;
            const auto* picture = dynamic_cast<engine::Texture*>(asset);
            if (picture == nullptr) return state.SkipWithError("there is no picture");
            benchmark::DoNotOptimize(picture->Pixels().data());  // as to draw it
        });
        ResourceManager::Instance().StepLoadBundle("Picture", done, 0, true, false);
        while (isWaiting) {
            const double start = WorkedMilliseconds();
            RunFrames();
            longest = std::max(longest, WorkedMilliseconds() - start);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        ResLoadDataManager::Instance().Unload(BundlePath::Of("Picture"), true);
        engine::DeletePending();
    }
    engine::Window::Close();
    state.counters["longest_ms"] = longest;
}
BENCHMARK(StepLoadPicture)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
}  // namespace game
