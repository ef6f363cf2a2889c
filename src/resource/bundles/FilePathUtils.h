#pragma once

#include <string>

#include "engine/system/Device.h"

namespace game {

class FilePathUtils {
public:
    /// Returns the data folder followed directly by `path`.
    static std::string GetMobileFilePath(const std::string& path) {
        return engine::Device::PersistentPath() + path;
    }
};

}  // namespace game
