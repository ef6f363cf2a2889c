#pragma once

#include <cstdint>
#include <string>

#include "core/Upcall.h"

namespace game {

/// What `GameMain` offers the scripts of `ApkVerCheck`, which lies in a higher layer.
struct NewPackage {
    static inline Upcall<bool()> exists{"NewPackage::exists"};
    static inline Upcall<std::string()> description{"NewPackage::description"};
    static inline Upcall<std::string()> rewards{"NewPackage::rewards"};
    static inline Upcall<void()> downloadOrInstall{"NewPackage::downloadOrInstall"};
    static inline Upcall<std::int32_t()> downloadState{"NewPackage::downloadState"};
    static inline Upcall<std::string()> trouble{"NewPackage::trouble"};
    static inline Upcall<void(bool isPaused)> setPaused{"NewPackage::setPaused"};
};

}  // namespace game
