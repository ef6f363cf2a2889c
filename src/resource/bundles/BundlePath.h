#pragma once

#include <string>
#include <utility>

#include "core/config/AppConst.h"

namespace game {

/// The path by which a bundle is known. It has an ending that the path of a resource lacks, so that
/// one is not taken for the other.
struct BundlePath {
    explicit BundlePath(std::string known) : path(std::move(known)) {}
    /// That of the bundle which a resource has to itself.
    static BundlePath Of(const std::string& resourcePath) {
        return BundlePath(resourcePath + AppConst::ExtName);
    }

    std::string path;
};

}  // namespace game
