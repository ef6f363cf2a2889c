#include "world/authoring/WindowDll.h"

#include <filesystem>
#include <stdexcept>
#include <utility>

namespace game {

bool WindowDll::GetOpenFileName(OpenFileName& ofn) {
    if (!chooser) throw std::runtime_error("the file dialog is not supported here");
    std::filesystem::path path = chooser(ofn).value_or("");
    if (!path.has_filename()) return false;
    if (!path.has_extension()) path.replace_extension(ofn.defExt);
    const std::string text = path.string();
    if (std::cmp_greater_equal(text.size(), ofn.maxFile)) return false;

    ofn.file = text;
    ofn.fileTitle = path.filename().string();
    ofn.fileOffset = static_cast<int>(text.size() - ofn.fileTitle.size());
    ofn.fileExtension = path.has_extension() ? static_cast<int>(text.rfind('.') + 1) : 0;
    return true;
}

}  // namespace game
