#include "update/repair/ThreadGetAllHotFileNumEvent.h"

#include <filesystem>
#include <system_error>
#include <utility>

namespace game {

bool ThreadGetAllHotFileNumEvent::OnUpdate() {
    auto& helper = ThreadGetAllHotFileNumEventHelper::Instance();
    const std::optional<std::string> folder = helper.Take();
    if (!folder) return false;
    // What cannot be listed counts as missing.
    std::vector<std::string> files;
    std::error_code error;
    for (std::filesystem::recursive_directory_iterator entry(*folder, error), end; entry != end;
         entry.increment(error)) {
        if (entry->is_regular_file(error)) files.push_back(entry->path().string());
    }
    helper.Finish(std::move(files));
    return true;
}

}  // namespace game
