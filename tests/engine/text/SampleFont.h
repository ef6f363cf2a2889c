#pragma once

#include <filesystem>
#include <fstream>
#include <iterator>
#include <string>

#include "engine/text/Font.h"

namespace engine {

/// That of the sample package, with Latin and Chinese letters.
inline constexpr const char* kSampleFont = "sample/InternalRes/Font.velt3d/Text.otf";

/// The bytes of a font by its place in the project, which lies around the program.
inline std::string FontFile(const char* path) {
    std::filesystem::path project = std::filesystem::read_symlink("/proc/self/exe");
    while (!exists(project / path) && project.has_relative_path()) project = project.parent_path();
    std::ifstream file(project / path, std::ios::binary);
    return std::string(std::istreambuf_iterator<char>(file), {});
}

/// The caller destroys it.
inline Font& LoadFont(const char* path) { return *Font::FromFile(path, FontFile(path)); }
inline Font& LoadSampleFont() { return LoadFont(kSampleFont); }

}  // namespace engine
