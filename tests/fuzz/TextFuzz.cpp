// Takes any bytes for a text: the first few are settings, the rest UTF-16 units. As a test it reads
// the files in text/; to search for more, build with -DSANITIZE=address,undefined,fuzzer-no-link
// and run
//     fuzz_text <a new folder> tests/fuzz/text
#include <cstddef>
#include <cstdint>
#include <cstring>
#include <string>

#include "engine/base/Time.h"
#include "engine/text/TextGenerator.h"
#include "tests/engine/text/SampleFont.h"

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    using namespace engine;
    static Font& font = LoadSampleFont();
    constexpr std::size_t kSettings = 8;
    if (size < kSettings) return 0;
    TextSettings settings;
    settings.font = &font;
    settings.size = data[0];
    settings.style = static_cast<FontStyle>(data[1] % 4);
    settings.anchor = static_cast<TextAnchor>(data[1] / 4 % 9);
    settings.wrap = (data[2] & 1) != 0;
    settings.cutHeight = (data[2] & 2) != 0;
    settings.bestFit = (data[2] & 4) != 0;
    settings.ellipsis = (data[2] & 8) != 0;
    settings.extents = {data[3] * 4.0f, data[4] * 4.0f};
    settings.lineSpacing = data[5] / 64.0f;
    settings.pixelsPerUnit = data[6] / 64.0f;
    std::u16string text((size - kSettings) / 2, u' ');
    std::memcpy(text.data(), data + kSettings, text.size() * 2);

    static TextGenerator generator;
    generator.Populate(text, settings);
    TextGenerator::PreferredHeight(text, settings);
    if (generator.Vertices().size() != text.size() * 4) __builtin_trap();
    if (generator.Characters().size() != text.size() + 1) __builtin_trap();
    for (const TextGenerator::Line& line : generator.Lines()) {
        if (line.firstUnit < 0) __builtin_trap();
    }
    DeletePending();
    Time::NextFrame();
    return 0;
}
