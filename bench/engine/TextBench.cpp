#include <benchmark/benchmark.h>

#include <string>

#include "engine/text/TextGenerator.h"
#include "tests/engine/text/SampleFont.h"

namespace engine {
namespace {

/// Ten thousand characters of a chat in two scripts, laid out anew; the limit is 2 ms.
void BM_LayOutText(benchmark::State& state) {
    Font& font = LoadSampleFont();
    std::u16string text;
    while (text.size() < 10'000) {
        text += u"<color=#6BFFAEFF>[Mira]</color> 灯笼守护者在古桥边等候。The keeper waits. ";
    }
    text.resize(10'000);
    TextSettings settings;
    settings.font = &font;
    settings.size = 20;
    settings.extents = {400, 4000};
    TextGenerator generator;
    for (auto _ : state) {
        settings.extents.x = 801 - settings.extents.x;
        generator.Populate(text, settings);
        benchmark::DoNotOptimize(generator.Vertices().data());
    }
    DestroyNow(&font);
    DeletePending();
}
BENCHMARK(BM_LayOutText)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
