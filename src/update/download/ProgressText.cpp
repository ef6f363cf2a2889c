#include "update/download/ProgressText.h"

#include <fmt/format.h>

#include "ui/framework/text/UIDataMgr.h"

namespace game {

namespace {

constexpr char kCounter[] = "<color=#6BFFAEFF>{0}</color>/{1}";

}  // namespace

std::string FilesProgressText(std::int64_t done, std::int64_t total) {
    return fmt::format(kCounter, done, total);
}

std::string BytesProgressText(std::int64_t done, std::int64_t total) {
    return fmt::format(kCounter, UIDataMgr::GetMemoryString(done),
                       UIDataMgr::GetMemoryString(total));
}

}  // namespace game
