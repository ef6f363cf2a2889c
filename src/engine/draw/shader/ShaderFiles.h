#pragma once

#include <map>
#include <string_view>

namespace engine {

/// The texts of the files below shaders/, by their paths from there. The build puts them in.
const std::map<std::string_view, std::string_view>& ShaderFiles();

}  // namespace engine
