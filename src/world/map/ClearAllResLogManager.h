#pragma once

#include <cstdint>
#include <string>

#include "core/frame/Singleton.h"

namespace game {

/// Writes a dated report of what is still loaded after all unused resources were unloaded.
class ClearAllResLogManager : public Singleton<ClearAllResLogManager> {
public:
    // The scenes of the last scene change.
    std::int32_t oldSceneID = 0;
    std::int32_t newSceneID = 0;

    /// The two texts list the bundles and the assets. Returns the file.
    std::string Save(const std::string& bundleExists, const std::string& assetObjectExists) const;

private:
    friend class Singleton<ClearAllResLogManager>;
    ClearAllResLogManager() = default;
};

}  // namespace game
