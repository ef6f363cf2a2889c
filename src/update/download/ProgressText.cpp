#include "update/download/ProgressText.h"

#include <fmt/format.h>

#include "engine/base/Value.h"

namespace game {

namespace {

constexpr char kCounter[] = "<color=#6BFFAEFF>{0}</color>/{1}";

}  // namespace

std::string SizeText(std::int64_t bytes) {
    constexpr std::int64_t kMega = 1 << 20;
    if (bytes < kMega) return fmt::format("{}K", (bytes + 1023) / 1024);
    return engine::NumberText(static_cast<double>(bytes * 100 / kMega) / 100) + "M";
}

std::string FilesProgressText(std::int64_t done, std::int64_t total) {
    return fmt::format(kCounter, done, total);
}

std::string BytesProgressText(std::int64_t done, std::int64_t total) {
    return fmt::format(kCounter, SizeText(done), SizeText(total));
}

}  // namespace game
