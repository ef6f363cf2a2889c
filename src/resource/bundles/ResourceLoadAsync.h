#pragma once

#include <functional>
#include <string>

#include "engine/base/Object.h"

namespace game {

/// Loads resources that are part of the program rather than of the game's content, and that no
/// table lists: bundles below "Resources" in the package.
class ResourceLoadAsync {
public:
    using OnResourceLoadCallBack =
        std::function<void(const std::string& filename, engine::Object* asset)>;

    /// Calls back in a later frame, in the order of asking; with null when there is none.
    static void Load(const std::string& filename, OnResourceLoadCallBack callback);
    /// Null when there is none.
    static engine::Object* LoadNow(const std::string& filename);
};

}  // namespace game
