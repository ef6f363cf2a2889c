#include <cstddef>
#include <cstdint>
#include <cstdlib>
#include <filesystem>

#include "core/util/StreamZip.h"

// Any bytes as an archive: no crash, no name that leaves its folder, and bounded memory.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    using game::StreamZip;
    try {
        engine::ByteReader archive({reinterpret_cast<const char*>(data), size});
        while (archive.Left() > 0) {
            const StreamZip::Entry entry = StreamZip::ReadEntry(archive);
            const auto file = (std::filesystem::path("/data") / entry.name).lexically_normal();
            if (!file.string().starts_with("/data/")) std::abort();
            if (StreamZip::Unzip(entry.packed).size() > StreamZip::kMaxBytes) std::abort();
        }
    } catch (const engine::DataError&) {
    }
    return 0;
}
