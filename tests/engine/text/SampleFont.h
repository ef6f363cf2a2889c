#pragma once

#include <filesystem>
#include <fstream>
#include <iterator>
#include <string>

#include "engine/text/Font.h"

namespace engine {

/// A font by its place in the project, which lies around the program. The caller destroys it.
inline Font& LoadFont(const char* path) {
    std::filesystem::path project = std::filesystem::read_symlink("/proc/self/exe");
    while (!exists(project / path) && project.has_relative_path()) project = project.parent_path();
    std::ifstream file(project / path, std::ios::binary);
    return *Font::FromFile(path, std::string(std::istreambuf_iterator<char>(file), {}));
}

/// That of the sample package, with Latin and Chinese letters.
inline Font& LoadSampleFont() { return LoadFont("sample/InternalRes/Font.velt3d/Text.otf"); }

}  // namespace engine
