#include <cstddef>
#include <cstdint>
#include <cstdlib>
#include <filesystem>
#include <string_view>

#include "resource/tables/HotFixFileTableInfo.h"

// Any text as the server's resource table: no crash, and no path that leaves its folder.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    const std::string_view text(reinterpret_cast<const char*>(data), size);
    game::HotFixFileTableInfo::IsIntact(text);
    const game::HotFixFileTableInfo table(text);
    for (const auto& bundle : table.Bundles()) {
        const auto file = (std::filesystem::path("/data") / bundle.path).lexically_normal();
        if (!file.string().starts_with("/data/") || table.Find(bundle.path) != &bundle)
            std::abort();
    }
    for (const auto& [pack, paths] : table.ZipData()) {
        for (const auto& path : paths) {
            if (table.GetZipID(path) != pack || pack > table.MaxZipID()) std::abort();
        }
    }
    return 0;
}
